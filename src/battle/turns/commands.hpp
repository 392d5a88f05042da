#pragma once
// What a unit does during one turn.
#include "clash_state.hpp"

namespace SFL::Clashes {

// Every command is a walk of one turn to a place in a field, if only across the lane. The kinds add what happens at its
// start and at its end. It is its unit's CurrentCommand from when it is made.
class UnitCommand {
public:
    UnitCommand(float runTime, Unit& unit) : UnitCommand(runTime, unit, unit.Position, unit.CurrentField) {}
    UnitCommand(float runTime, Unit& unit, glm::vec2 position, int field);
    UnitCommand(const UnitCommand&) = delete;
    virtual ~UnitCommand();

    Unit& GetUnit() const { return _unit; }
    int TargetField() const { return _targetField; }
    bool IsRunning() const { return _isRunning; }
    float Completion() const { return _runTime > 0 ? 1 - _secondsLeft / _runTime : 1; }
    virtual bool IsFighting() const { return false; }  // it attacks, or waits to attack again

    void AdjustTarget(glm::vec2 position, int field);
    void AdjustTarget(int field);
    void Execute();
    void Tick(float seconds);
    void Finish();  // puts the unit on its target; acts once

    engine::Event<> CommandFinished;

protected:
    virtual bool marches() const { return false; }
    virtual void start() {}
    virtual void finish() {}

    Unit& _unit;

private:
    float _runTime;
    float _secondsLeft;  // counted down like the round timer, so that both end in the same step
    bool _isRunning = false;
    bool _isFinished = false;
    int _targetField = 0;
    glm::vec2 _start{};
    glm::vec2 _target{};
    float _completionAtTargetChange = 0;
};

class IdleUnitCommand : public UnitCommand {
public:
    using UnitCommand::UnitCommand;
};

class MoveUnitCommand : public UnitCommand {
public:
    using UnitCommand::UnitCommand;

private:
    bool marches() const override { return true; }
};

class AttackUnitCommand : public UnitCommand {
public:
    AttackUnitCommand(float runTime, Unit& unit, IUnitAttackTarget& target, Blows& blows)
        : UnitCommand(runTime, unit), _victim(target), _blows(blows) {}
    bool IsFighting() const override { return true; }

private:
    void start() override;

    IUnitAttackTarget& _victim;
    Blows& _blows;
};

class DecrementAttackCooldownCommand : public UnitCommand {
public:
    using UnitCommand::UnitCommand;
    bool IsFighting() const override { return true; }

private:
    void finish() override;
};

// Holds the defence line, which costs health every few turns.
class DefendUnitCommand : public UnitCommand {
public:
    struct Wear {
        float AbsoluteDamage;
        float RelativeDamage;  // a share of the full health
        int RoundsTillDamage;
    };

    DefendUnitCommand(float runTime, Unit& unit, Wear wear) : UnitCommand(runTime, unit), _wear(wear) {}

private:
    void finish() override;

    Wear _wear;
};

// Strikes the camp, and takes mana, crystals or cards from the player.
class DrainManaCommand : public UnitCommand {
public:
    DrainManaCommand(float runTime, Unit& unit, ClashState& state) : UnitCommand(runTime, unit), _state(state) {}

private:
    void start() override;

    ClashState& _state;
};

// The last drain, with which the unit explodes.
class DieAndDrainManaCommand : public UnitCommand {
public:
    DieAndDrainManaCommand(float runTime, Unit& unit, AttackerViewModel& camp)
        : UnitCommand(runTime, unit, unit.Position, unit.TargetField), _camp(camp) {}

private:
    void start() override;

    AttackerViewModel& _camp;
};

class DecrementDrainCooldownCommand : public UnitCommand {
public:
    using UnitCommand::UnitCommand;

private:
    void finish() override;
};

using UnitCommands = std::vector<std::unique_ptr<UnitCommand>>;

}
