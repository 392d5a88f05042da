#pragma once
#include "engine/core/names.hpp"

namespace engine {
class Design;
}
struct Options;

// Returns what is unfinished or wrong in the design data without ending the game's start: texts that a language lacks,
// a changed balance that is not yet in the game's document, and what the game would not understand of its server's
// data.
engine::Names CheckForRelease(const engine::Design& design, const Options& options);
