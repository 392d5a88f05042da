#include "rules.hpp"
#include "foundation/config/clash_ai_sections.hpp"
#include "foundation/config/clash_sections.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

IUnitAttackTarget* AttackUnitCommandRule::FindMostSuitableTarget(const Unit& unit, ClashState& state) {
    const UnitCreationData& values = unit.Values;
    Unit* best = nullptr;
    std::pair<int, float> bestRank;  // distance, then health; the lowest rank wins, and the first of equal ones
    for (Unit* enemy : unit.GetLane().EnemiesOf(unit)) {
        const int ahead = (enemy->CurrentField - unit.CurrentField) * unit.Direction();
        if (ahead < 0 || ahead > values.Reach || !enemy->CanBeAttackedBy(values.AttackTypes)) continue;
        const std::pair rank(ahead, unit.IsAttacker() ? enemy->Health() : -enemy->MaxHealth());
        if (best && rank >= bestRank) continue;
        best = enemy;
        bestRank = rank;
    }
    if (best) return best;

    IUnitAttackTarget* building = &state.Attacker;
    if (unit.IsAttacker()) building = &state.Defender;
    const bool isInReach = std::abs(building->GetCurrentFieldPosition() - unit.CurrentField) <= values.Reach;
    return isInReach && building->CanBeAttackedBy(values.AttackTypes) ? building : nullptr;
}

bool AttackUnitCommandRule::CanExecuteFor(const Unit& unit) const {
    return unit.CurrentCooldown <= 0 && FindMostSuitableTarget(unit, _state);
}

std::unique_ptr<UnitCommand> AttackUnitCommandRule::CreateCommand(Unit& unit) const {
    return std::make_unique<AttackUnitCommand>(_turnTime, unit, *FindMostSuitableTarget(unit, _state), _state.Blows);
}

bool DecrementAttackCooldownCommandRule::CanExecuteFor(const Unit& unit) const {
    return unit.CurrentCooldown >= 1 && AttackUnitCommandRule::FindMostSuitableTarget(unit, _state);
}

std::unique_ptr<UnitCommand> DecrementAttackCooldownCommandRule::CreateCommand(Unit& unit) const {
    IUnitAttackTarget* target = AttackUnitCommandRule::FindMostSuitableTarget(unit, _state);
    if (target == unit.LastTarget) return std::make_unique<DecrementAttackCooldownCommand>(_turnTime, unit);
    unit.CurrentCooldown = 0;
    return std::make_unique<AttackUnitCommand>(_turnTime, unit, *target, _state.Blows);
}

// An enemy in the next field blocks every unit. An enemy in the same field blocks only a defender.
bool MoveUnitCommandRule::CanExecuteFor(const Unit& unit) const {
    return std::ranges::none_of(unit.GetLane().EnemiesOf(unit), [&](const Unit* enemy) {
        const int ahead = (enemy->CurrentField - unit.CurrentField) * unit.Direction();
        const bool isInTheWay = ahead == 1 || (ahead == 0 && !unit.IsAttacker());
        return isInTheWay && enemy->Values.MovementType == unit.Values.MovementType;
    });
}

std::unique_ptr<UnitCommand> MoveUnitCommandRule::CreateCommand(Unit& unit) const {
    const int field = unit.GetTargetField();
    const glm::vec2 position = unit.GetLane().GetTargetPositionForField(unit, field);
    return std::make_unique<MoveUnitCommand>(_turnTime, unit, position, field);
}

std::unique_ptr<UnitCommand> IdleUnitCommandRule::CreateCommand(Unit& unit) const {
    return std::make_unique<IdleUnitCommand>(_turnTime, unit);
}

static bool isDrainer(const Unit& unit) { return !unit.IsAttacker() && unit.CurrentField <= 1; }

static bool hasDrainsLeft(const Unit& unit) {
    return unit.NumberOfDrainsPerformed < unit.Values.DrainDamage.numberOfDrainsBeforeExplosion;
}

bool DrainManaCommandRule::CanExecuteFor(const Unit& unit) const {
    return isDrainer(unit) && hasDrainsLeft(unit) && unit.CurrentDrainCooldown < 1;
}

std::unique_ptr<UnitCommand> DrainManaCommandRule::CreateCommand(Unit& unit) const {
    return std::make_unique<DrainManaCommand>(_turnTime, unit, _state);
}

bool DieAndDrainManaCommandRule::CanExecuteFor(const Unit& unit) const {
    return isDrainer(unit) && !hasDrainsLeft(unit) && unit.CurrentDrainCooldown < 1;
}

std::unique_ptr<UnitCommand> DieAndDrainManaCommandRule::CreateCommand(Unit& unit) const {
    return std::make_unique<DieAndDrainManaCommand>(_turnTime, unit, _state.Attacker);
}

bool DecrementDrainCooldownCommandRule::CanExecuteFor(const Unit& unit) const {
    return isDrainer(unit) && unit.CurrentDrainCooldown > 0;
}

std::unique_ptr<UnitCommand> DecrementDrainCooldownCommandRule::CreateCommand(Unit& unit) const {
    return std::make_unique<DecrementDrainCooldownCommand>(_turnTime, unit);
}

DefendUnitCommandRule::DefendUnitCommandRule(ClashState& state, const ConfigService& config)
    : UnitCommandRule(100, state, config) {
    const ClashConfigs& clash = Section<ClashConfigs>(config);
    _wear = {clash._absoluteDefenseHealthDamage, clash._defenseHealthDamage, clash._roundsTillDefenseHealthDamage};
}

bool DefendUnitCommandRule::CanExecuteFor(const Unit& unit) const {
    return !unit.IsAttacker() && unit.CurrentField <= unit.GetLane().DefenseFieldIndex();
}

std::unique_ptr<UnitCommand> DefendUnitCommandRule::CreateCommand(Unit& unit) const {
    return std::make_unique<DefendUnitCommand>(_turnTime, unit, _wear);
}

}
