#pragma once
#include "clash_state.hpp"

namespace SFL::Clashes {

// Slows a side's mana refill for every lane that defending units hold uncontested. It checks after each turn; since the
// usual rules let no unit defend, it finds none in an ordinary fight.
class ManaRegenerationMalusManager {
public:
    ManaRegenerationMalusManager(const ClashState& state, Countdown& roundTimer, Countdown& regenerationTimer,
                                 const ConfigService& config);
    ManaRegenerationMalusManager(const ManaRegenerationMalusManager&) = delete;

    bool MalusActive() const { return _malusActive; }
    bool HasLaneMalus(int laneIndex) const { return _laneMalusStates.at(laneIndex); }

    const bool MalusEnabled;
    engine::Event<bool> OnMalusChanged;
    engine::Event<int, bool> OnLaneMalusChanged;  // the lane's index, and whether it carries the malus now

private:
    void checkLanes();
    int malusLanes() const { return int(std::ranges::count(_laneMalusStates, true)); }

    const ClashState& _state;
    Countdown& _regenerationTimer;
    const ConfigService& _config;
    std::vector<bool> _laneMalusStates;
    bool _malusActive = false;
    engine::Subscription _turns;
};

}
