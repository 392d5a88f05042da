#pragma once
// The rules that decide what a unit does in a turn. Several rules can apply to it; the one with the highest priority
// wins.
#include "commands.hpp"

namespace SFL::Clashes {

// A condition, and the command that a unit gets if it holds.
class UnitCommandRule {
public:
    UnitCommandRule(int priority, ClashState& state, const ConfigService& config)
        : Priority(priority), _state(state), _turnTime(config.ClashTurnTime()) {}
    virtual ~UnitCommandRule() = default;

    virtual bool CanExecuteFor(const Unit& unit) const = 0;
    virtual std::unique_ptr<UnitCommand> CreateCommand(Unit& unit) const = 0;

    const int Priority;

protected:
    ClashState& _state;
    float _turnTime;
};

// Attacks if the cooldown is over and a target is within reach.
class AttackUnitCommandRule : public UnitCommandRule {
public:
    AttackUnitCommandRule(ClashState& state, const ConfigService& config) : UnitCommandRule(10000, state, config) {}
    bool CanExecuteFor(const Unit& unit) const override;
    std::unique_ptr<UnitCommand> CreateCommand(Unit& unit) const override;

    // Returns the nearest enemy unit ahead and within reach, else the enemy's building if that is within reach, else
    // null. Among equally near units, an attacker takes the one with the least health, and a defender the one with the
    // highest full health.
    static IUnitAttackTarget* FindMostSuitableTarget(const Unit& unit, ClashState& state);
};

// Waits until the cooldown is over. If the best target has changed, it attacks that one at once.
class DecrementAttackCooldownCommandRule : public UnitCommandRule {
public:
    DecrementAttackCooldownCommandRule(ClashState& state, const ConfigService& config)
        : UnitCommandRule(1000, state, config) {}
    bool CanExecuteFor(const Unit& unit) const override;
    std::unique_ptr<UnitCommand> CreateCommand(Unit& unit) const override;
};

// Moves on, unless an enemy of the same layer (ground or air) is in the way.
class MoveUnitCommandRule : public UnitCommandRule {
public:
    MoveUnitCommandRule(ClashState& state, const ConfigService& config) : UnitCommandRule(10, state, config) {}
    bool CanExecuteFor(const Unit& unit) const override;
    std::unique_ptr<UnitCommand> CreateCommand(Unit& unit) const override;
};

// Does nothing. This rule applies to every unit.
class IdleUnitCommandRule : public UnitCommandRule {
public:
    IdleUnitCommandRule(ClashState& state, const ConfigService& config) : UnitCommandRule(1, state, config) {}
    bool CanExecuteFor(const Unit&) const override { return true; }
    std::unique_ptr<UnitCommand> CreateCommand(Unit& unit) const override;
};

// The following four rules are not used unless they are added to the unit manager.

// A defender at the camp's end of the lane drains the player. It does so a limited number of times.
class DrainManaCommandRule : public UnitCommandRule {
public:
    DrainManaCommandRule(ClashState& state, const ConfigService& config) : UnitCommandRule(501, state, config) {}
    bool CanExecuteFor(const Unit& unit) const override;
    std::unique_ptr<UnitCommand> CreateCommand(Unit& unit) const override;
};

// After its last drain the unit explodes.
class DieAndDrainManaCommandRule : public UnitCommandRule {
public:
    DieAndDrainManaCommandRule(ClashState& state, const ConfigService& config) : UnitCommandRule(500, state, config) {}
    bool CanExecuteFor(const Unit& unit) const override;
    std::unique_ptr<UnitCommand> CreateCommand(Unit& unit) const override;
};

// Waits between two drains.
class DecrementDrainCooldownCommandRule : public UnitCommandRule {
public:
    DecrementDrainCooldownCommandRule(ClashState& state, const ConfigService& config)
        : UnitCommandRule(400, state, config) {}
    bool CanExecuteFor(const Unit& unit) const override;
    std::unique_ptr<UnitCommand> CreateCommand(Unit& unit) const override;
};

// A defender stays at the defence line once it has reached it.
class DefendUnitCommandRule : public UnitCommandRule {
public:
    DefendUnitCommandRule(ClashState& state, const ConfigService& config);
    bool CanExecuteFor(const Unit& unit) const override;
    std::unique_ptr<UnitCommand> CreateCommand(Unit& unit) const override;

private:
    DefendUnitCommand::Wear _wear;
};

}
