#pragma once
// The commands that units carry out. Each unit gets one command for each turn.
#include "clash_state.hpp"

namespace SFL::Clashes {

// Base of all commands. Each moves its unit for the length of one turn, at least to another place across the lane. The
// derived classes add what happens at its start and end. Its constructor sets the unit's CurrentCommand.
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
    virtual bool IsFighting() const { return false; }  // true if it attacks, or waits until it can attack again

    void AdjustTarget(glm::vec2 position, int field);
    void AdjustTarget(int field);
    void Execute();
    void Tick(float seconds);
    void Finish();  // puts the unit at the target of its move; a second call does nothing

    engine::Event<> CommandFinished;

protected:
    virtual bool marches() const { return false; }
    virtual void start() {}
    virtual void finish() {}

    Unit& _unit;

private:
    float _runTime;
    float _secondsLeft;  // counted down in the same way as the round timer, so that both end in the same step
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

// Holds the defence line. Every few turns this costs the unit some health.
class DefendUnitCommand : public UnitCommand {
public:
    struct Wear {
        float AbsoluteDamage;
        float RelativeDamage;  // share of the unit's full health
        int RoundsTillDamage;
    };

    DefendUnitCommand(float runTime, Unit& unit, Wear wear) : UnitCommand(runTime, unit), _wear(wear) {}

private:
    void finish() override;

    Wear _wear;
};

// Attacks the camp, and takes mana, crystals or cards from the player.
class DrainManaCommand : public UnitCommand {
public:
    DrainManaCommand(float runTime, Unit& unit, ClashState& state) : UnitCommand(runTime, unit), _state(state) {}

private:
    void start() override;

    ClashState& _state;
};

// Takes mana, crystals or cards from the player a last time. The unit dies.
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
