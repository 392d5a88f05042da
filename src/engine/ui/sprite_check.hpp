#pragma once
#include <filesystem>
#include <string>

#include "engine/core/names.hpp"

namespace engine {

// The files that are meant as sprites, whether they can be drawn or not.
std::vector<std::filesystem::path> SpriteFilesIn(const std::string& folder);

// Returns the mistakes of the files in a folder of sprites. A broken SVG would be drawn in part, or not at all.
Names CheckSprites(const std::string& folder);

}
