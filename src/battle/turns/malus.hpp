#pragma once
#include "clash_state.hpp"

namespace SFL::Clashes {

// Slows the refill of a side's mana for every lane on which the castle has a defending unit and the other side has
// none. It checks this after each turn. With the usual rules no unit defends, so an ordinary fight is not affected.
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
