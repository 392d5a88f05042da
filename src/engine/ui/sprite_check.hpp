#pragma once
#include <string>

#include "engine/core/names.hpp"

namespace engine {

// Returns the mistakes of the files in a folder of sprites. A broken SVG would be drawn in part, or not at all.
Names CheckSprites(const std::string& folder);

}
