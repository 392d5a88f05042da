#pragma once
#include "engine/core/names.hpp"

namespace engine {
class Design;
}
struct Options;

// Returns what is registered or has a name, but is used nowhere. Takes a checked design.
engine::Names FindUnused(const engine::Design& design, const Options& options);
