#pragma once
#include "engine/event.hpp"

// The game has to begin again, with another account or a newer save game.
struct RestartNeededSignal : engine::Event<> {};
