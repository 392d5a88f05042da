#include "commands.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

UnitCommand::UnitCommand(float runTime, Unit& unit, glm::vec2 position, int field)
    : _unit(unit), _runTime(runTime), _secondsLeft(runTime) {
    unit.CurrentCommand = this;
    unit.TargetField = field;
    AdjustTarget(position, field);
}

UnitCommand::~UnitCommand() {
    if (_unit.CurrentCommand == this) _unit.CurrentCommand = nullptr;
}

void UnitCommand::AdjustTarget(glm::vec2 position, int field) {
    if (_isRunning) _completionAtTargetChange = Completion();
    _start = _unit.Position;
    _target = position;
    _targetField = field;
}

void UnitCommand::AdjustTarget(int field) {
    AdjustTarget(_unit.GetLane().GetTargetPositionForField(_unit, field), field);
}

void UnitCommand::Execute() {
    _secondsLeft = _runTime;
    _isRunning = true;
    _isFinished = false;
    _start = _unit.Position;
    _unit.IsRunning = marches() && _target != _start;
    start();
}

void UnitCommand::Tick(float seconds) {
    if (!_isRunning) return;
    _secondsLeft -= seconds;
    if (_secondsLeft <= 0) {
        Finish();
        return;
    }
    const float share = (Completion() - _completionAtTargetChange) / (1 - _completionAtTargetChange);
    _unit.Position = _start + (_target - _start) * std::clamp(share, 0.f, 1.f);
}

void UnitCommand::Finish() {
    if (std::exchange(_isFinished, true)) return;
    _isRunning = false;
    _unit.Position = _target;
    _unit.CurrentField = _targetField;
    finish();
    CommandFinished();
}

void AttackUnitCommand::start() {
    _unit.LastTarget = &_victim;
    _unit.CurrentCooldown = _unit.Values.AttackCooldown;
    _blows.StartAttack(_unit, _victim);
}

void DecrementAttackCooldownCommand::finish() {
    if (_unit.CurrentCooldown > 0) --_unit.CurrentCooldown;
}

void DefendUnitCommand::finish() {
    --_unit.CurrentCooldown;
    if (_unit.RoundsDefendingSinceLastDamage < _wear.RoundsTillDamage) {
        ++_unit.RoundsDefendingSinceLastDamage;
        return;
    }
    _unit.DepleteHealth(_wear.RelativeDamage * _unit.MaxHealth(), nullptr);
    _unit.DepleteHealth(_wear.AbsoluteDamage, nullptr);
    _unit.RoundsDefendingSinceLastDamage = 0;
}

static void drainCamp(AttackerViewModel& camp, const Unit& unit, const std::optional<UnitDrainDamageConfig>& damage) {
    if (!damage) {
        engine::LogError("The drain settings of " + unit.Id() + " lack their damage.");
        return;
    }
    camp.ManaPool.DrainMana(damage->_numberOfManaDepleted);
    camp.ManaPool.DrainCrystals(damage->_numberOfCrystalsDestroyed);
    camp.CardHand.DrainCard(damage->_numberOfCardsDestroyed);
    if (damage->_numberOfManaDepleted > 0 || damage->_numberOfCrystalsDestroyed > 0) unit.ManaDrained();
}

void DrainManaCommand::start() {
    _state.Blows.StartAttack(_unit, _state.Attacker);
    _unit.CurrentDrainCooldown = _unit.Values.DrainDamage.numberOfTurnsBetweenDrains;
    ++_unit.NumberOfDrainsPerformed;
    drainCamp(_state.Attacker, _unit, _unit.Values.DrainDamage._drainDamage);
}

void DieAndDrainManaCommand::start() {
    drainCamp(_camp, _unit, _unit.Values.DrainDamage._explosionDamage);
    _unit.Kill();
}

void DecrementDrainCooldownCommand::finish() {
    if (_unit.CurrentDrainCooldown > 0) --_unit.CurrentDrainCooldown;
}

}
