#include "unit_manager.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

ClashUnitManager::ClashUnitManager(ClashState& state, ClashCommandExecutor& executor, Countdown& roundTimer,
                                   const ConfigService& config)
    : _state(state),
      _executor(executor),
      _turns(roundTimer.TimerFinished.Subscribe({this, &ClashUnitManager::runTurn})) {
    AddRule(std::make_unique<AttackUnitCommandRule>(state, config));
    AddRule(std::make_unique<DecrementAttackCooldownCommandRule>(state, config));
    AddRule(std::make_unique<MoveUnitCommandRule>(state, config));
    AddRule(std::make_unique<IdleUnitCommandRule>(state, config));
}

void ClashUnitManager::AddRule(std::unique_ptr<UnitCommandRule> rule) {
    const auto place = std::ranges::upper_bound(_rules, rule->Priority, std::greater(), &UnitCommandRule::Priority);
    _rules.insert(place, std::move(rule));
}

void ClashUnitManager::runTurn() {
    _executor.FinishCommands();  // the rules need all units at the end of their moves
    for (Unit* unit : _state.AllUnits())
        if (unit->Health() <= 0) unit->Kill();

    UnitCommands commands;
    for (Unit* unit : _state.AllUnits()) {
        const auto holds = [&](const auto& rule) { return rule->CanExecuteFor(*unit); };
        // IdleUnitCommandRule always applies.
        commands.push_back((*std::ranges::find_if(_rules, holds))->CreateCommand(*unit));
    }
    _executor.SetCommands(std::move(commands));
}

}
