#include "malus.hpp"

#include "commands.hpp"
#include "engine/core/assign.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

static bool isDefendingUnitPresent(const Lane& lane) {
    const auto defends = [](const Unit* unit) { return dynamic_cast<const DefendUnitCommand*>(unit->CurrentCommand); };
    return std::ranges::any_of(lane.DefenderUnits(), defends);
}

ManaRegenerationMalusManager::ManaRegenerationMalusManager(const ClashState& state, Countdown& roundTimer,
                                                           Countdown& regenerationTimer, const ConfigService& config)
    : MalusEnabled(config.ClashManaRegenerationMalusEnabled()),
      _state(state),
      _regenerationTimer(regenerationTimer),
      _config(config),
      _laneMalusStates(state.Lanes.size()) {
    if (MalusEnabled) _turns = roundTimer.TimerFinished.Subscribe({this, &ManaRegenerationMalusManager::checkLanes});
}

void ManaRegenerationMalusManager::checkLanes() {
    for (int index = 0; index < std::ssize(_state.Lanes); ++index) {
        const Lane& lane = _state.Lanes[index];
        const bool hasMalus = lane.AttackerUnits().empty() && isDefendingUnitPresent(lane);
        if (hasMalus == HasLaneMalus(index)) continue;
        _laneMalusStates[index] = hasMalus;
        OnLaneMalusChanged(index, hasMalus);
        const float stretch = 1 + float(malusLanes()) * _config.ClashManaRegenerationMalus();
        _regenerationTimer.SetTime(stretch * IntervalOfRate(_config.ClashManaRegenerationRate(), _config));
    }
    const bool isActive = malusLanes() > 0;
    if (engine::Assign(_malusActive, isActive)) OnMalusChanged(isActive);
}

}
