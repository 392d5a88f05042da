#pragma once
#include "executor.hpp"
#include "rules.hpp"

namespace SFL::Clashes {

// Starts a turn whenever the round timer expires: it removes dead units, and gives every other unit one command.
class ClashUnitManager {
public:
    ClashUnitManager(ClashState& state, ClashCommandExecutor& executor, Countdown& roundTimer,
                     const ConfigService& config);
    ClashUnitManager(const ClashUnitManager&) = delete;

    void AddRule(std::unique_ptr<UnitCommandRule> rule);

private:
    void runTurn();

    ClashState& _state;
    ClashCommandExecutor& _executor;
    std::vector<std::unique_ptr<UnitCommandRule>> _rules;  // sorted by priority, highest first
    engine::Subscription _turns;
};

}
