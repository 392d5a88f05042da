#pragma once
#include "engine/core/event.hpp"

namespace SFL::Communication {
class GlobalFightObserver;
}

namespace SFL::Clashes {

class AttackerViewModel;
class ClashState;
class Countdown;

// Copies the state of a fight into the observer. When it is destroyed, it sets the values for "no fight".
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
