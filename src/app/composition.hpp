#pragma once
#include "engine/core/container.hpp"
#include "engine/design/design.hpp"

struct Options;

// Puts the game together from the other folders. It holds no rules of its own.
void LoadDesign(engine::Design& design, const Options& options);
// Leaves out the developer's scenes, as the release build does.
void LoadGame(engine::Design& design, const Options& options);
// Returns all mistakes; empty if there are none.
engine::Names CheckDesign(const engine::Design& design, const Options& options);
void BindProgram(engine::Container& context, const Options& options);  // services that stay when the game restarts
void RegisterInstallers(engine::Design& design);                       // the services of each scene
