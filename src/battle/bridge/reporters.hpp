#pragma once
#include "engine/core/event.hpp"

namespace SFL::Communication {
class GlobalFightObserver;
}

namespace SFL::Clashes {

class AttackerViewModel;
class ClashState;
class Countdown;

// Copies a fight into the observer for as long as it exists, and leaves the values of "no fight" behind.
class FightReporters : engine::Subscriber {
public:
    FightReporters(Communication::GlobalFightObserver& observer, ClashState& state, Countdown& gameTimer);
    FightReporters(const FightReporters&) = delete;
    ~FightReporters();

private:
    void reportMana(AttackerViewModel& player);
    void reportCampAndTime(AttackerViewModel& player, Countdown& gameTimer);
    void reportCards(AttackerViewModel& player);
    void reportDeaths(ClashState& state);

    Communication::GlobalFightObserver& _observer;
};

}
