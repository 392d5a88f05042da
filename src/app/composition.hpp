#pragma once
#include "engine/core/container.hpp"
#include "engine/design/design.hpp"

struct Options;

// What the game is made of. Nothing is decided here.
void LoadDesign(engine::Design& design, const Options& options);
engine::Names CheckDesign(const engine::Design& design, const Options& options);  // all that is wrong
void BindProgram(engine::Container& context, const Options& options);             // what outlives a restart
void RegisterInstallers(engine::Design& design);                                  // what each scene consists of
