#pragma once
// The phases of a fight, and the signal that pauses it. A fight that is conceded early finishes before it starts.
#include "engine/core/event.hpp"

namespace SFL::Clashes {

class PlayerViewModel;

struct ClashFinishedSignalArgs {
    const PlayerViewModel* Winner = nullptr;
    bool Conceded = false;
};

struct ClashOpenedSignal : engine::Event<> {};                           // the scene is loaded
struct ClashStartedSignal : engine::Event<> {};                          // the timers start
struct ClashFinishedSignal : engine::Event<ClashFinishedSignalArgs> {};  // the fight is decided
struct ClashClosedSignal : engine::Event<> {};                           // the player has closed the result

// True pauses the timers of a running fight, false resumes them.
struct PauseFightSignal : engine::Event<bool> {};

}
