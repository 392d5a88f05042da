#pragma once
#include "engine/core/names.hpp"

struct Options;

// Returns what is unfinished in the design data, though the game can be played with them: texts that a language lacks,
// and a changed balance that is not yet in the game's document.
engine::Names CheckForRelease(const Options& options);
