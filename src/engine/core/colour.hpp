#pragma once
#include <glm/vec4.hpp>
#include <optional>
#include <string_view>

namespace engine {

// Red, green, blue and opacity, 0 to 1. Data write "#RRGGBB", "#RRGGBBAA" or the name of a colour from the palette.
using Colour = glm::vec4;

std::optional<Colour> ColourOf(std::string_view text);  // "#RRGGBB" or "#RRGGBBAA"

}
