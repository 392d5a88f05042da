#pragma once
#include "engine/core/names.hpp"

namespace engine {
class Design;
}
struct Options;

// Returns what a start of the game does not look at: texts that a language lacks, a changed balance that is not yet in
// the game's document, rewards without a picture, and mistakes in the data of the game's server.
engine::Names CheckForRelease(const engine::Design& design, const Options& options);
