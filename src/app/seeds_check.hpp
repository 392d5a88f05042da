#pragma once
#include <filesystem>

#include "engine/core/names.hpp"

namespace engine {
class Design;
}

// Returns the mistakes in the files with which the game's server begins. The server cannot tell all of them, because it
// does not know the game's cards, texts and pictures.
engine::Names CheckSeeds(const engine::Design& design, const std::filesystem::path& designFolder);
