#pragma once
#include <glm/vec4.hpp>

namespace engine {

// Red, green, blue and opacity, 0 to 1. Data write "#RRGGBB", "#RRGGBBAA" or the name of a colour from the palette.
using Colour = glm::vec4;

}
