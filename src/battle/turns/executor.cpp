#include "executor.hpp"
#include "foundation/config/unit_creation_data.hpp"

#include <cmath>

namespace SFL::Clashes {

static bool canHit(const Unit& unit, const Unit& enemy) { return enemy.CanBeAttackedBy(unit.Values.AttackTypes); }

static int smallerReach(const Unit& a, const Unit& b) { return std::min(a.Values.Reach, b.Values.Reach); }

static bool isNotAttackingButCouldBeNextTurn(const UnitCommand& command) {
    return !command.IsFighting() && command.GetUnit().CurrentCooldown < 2;
}

// Both units still walk towards each other, and their moves would end so close that both can hit, or even past each
// other.
static bool isCompetingForFields(const UnitCommand& attacker, const UnitCommand& defender) {
    return attacker.GetUnit().CurrentField < defender.GetUnit().CurrentField &&
           attacker.TargetField() + smallerReach(attacker.GetUnit(), defender.GetUnit()) >= defender.TargetField();
}

static bool competes(const UnitCommand& own, const UnitCommand& other) {
    const Unit& unit = own.GetUnit();
    const Unit& enemy = other.GetUnit();
    if (&unit.GetLane() != &enemy.GetLane() || unit.Allegiance == enemy.Allegiance) return false;
    if (!(unit.IsAttacker() ? isCompetingForFields(own, other) : isCompetingForFields(other, own))) return false;
    return unit.Values.MovementType == enemy.Values.MovementType ||
           (canHit(enemy, unit) && isNotAttackingButCouldBeNextTurn(other)) ||
           (canHit(unit, enemy) && isNotAttackingButCouldBeNextTurn(own));
}

// The number of fields that the unit walks until it meets the enemy. Both share the distance in proportion to their
// speeds.
static int stepsToMeet(const Unit& unit, const Unit& enemy) {
    const int distance = std::abs(enemy.CurrentField - unit.CurrentField);
    const int speed = unit.Values.Movement;
    const int closingSpeed = speed + enemy.Values.Movement;
    if (closingSpeed == 0) return 0;
    // If the meeting point is exactly between two fields, the attacker gets the one ahead.
    const float tieBreak = unit.IsAttacker() ? 0.01f : -0.01f;
    const float share = float(speed) / float(closingSpeed) * float(distance) + tieBreak;
    if (canHit(unit, enemy)) return int(std::ceil(std::max(0.f, share - float(smallerReach(unit, enemy)) * 0.5f)));
    return closingSpeed < distance ? speed : int(std::nearbyint(share));
}

static int settledField(const UnitCommand& own, const UnitCommands& all) {
    const Unit& unit = own.GetUnit();
    int field = own.TargetField();
    for (const auto& other : all) {
        if (!competes(own, *other)) continue;
        const int meeting = unit.CurrentField + unit.Direction() * stepsToMeet(unit, other->GetUnit());
        field = unit.IsAttacker() ? std::min(field, meeting) : std::max(field, meeting);
    }
    return std::max(field, 0);
}

void ClashCommandExecutor::SetCommands(UnitCommands commands) {
    _commands = std::move(commands);
    for (const auto& command : _commands) command->AdjustTarget(settledField(*command, _commands));
    for (const auto& command : _commands) command->Execute();
}

void ClashCommandExecutor::Tick(float seconds) {
    for (const auto& command : _commands) command->Tick(seconds);
}

void ClashCommandExecutor::FinishCommands() {
    for (const auto& command : _commands) command->Finish();
}

void ClashCommandExecutor::HaltFinishedUnits() {
    for (const auto& command : _commands)
        if (!command->IsRunning()) command->GetUnit().IsRunning = false;
}

bool ClashCommandExecutor::IsBusy() const { return std::ranges::any_of(_commands, &UnitCommand::IsRunning); }

}
