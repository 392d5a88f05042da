#include "unit.hpp"

#include <cmath>

#include "engine/core/assign.hpp"
#include "foundation/config/unit_creation_data.hpp"
#include "lane.hpp"

namespace SFL::Clashes {

Unit::Unit(Card card, UnitAllegiance allegiance, Lane& lane, int spawnID)
    : Template(std::move(card)),
      Values(Template->UnitCreationData),
      Allegiance(allegiance),
      SpawnID(spawnID),
      _lane(lane),
      _health(Values.MaxHitpoints) {}

bool Unit::CanBeAttackedBy(const AttackTypes& attackTypes) const {
    return _health > 0 && std::ranges::count(attackTypes, Values.MovementType) > 0;
}

void Unit::DepleteHealth(float damage, Unit*) {
    if (!_isKilled) setHealth(_health - damage);
}

int Unit::NumberOfAttackEffects() const { return std::max(int(Template->UnitData->AttackEffects.size()), 1); }

// The damage is split into whole numbers, because a sum of equal fractions can be slightly too low. The target would
// survive.
float Unit::partOf(float damage, int effect) const {
    const int last = NumberOfAttackEffects() - 1;
    const float part = std::floor(damage / float(last + 1));
    return effect < last ? part : damage - part * float(last);
}

int Unit::GetTargetField() const {
    const int fields = _lane.NumberOfFields();
    const int start = _lane.SpawnField(UnitAllegiance::ATTACKER);
    const int lowest = IsAttacker() ? start + 1 : start + Values.Reach - 1;
    const int highest = IsAttacker() ? fields - Values.Reach : fields - 1;
    const int wanted = CurrentField + Direction() * Values.Movement;
    return std::clamp(wanted < lowest ? lowest : std::min(wanted, highest), 0, fields - 1);
}

void Unit::Kill() {
    if (std::exchange(_isKilled, true)) return;
    setHealth(0);
    UnitDestroyed(*this);
    _lane.RemoveDestroyedUnit(*this);
}

void Unit::setHealth(float health) {
    if (engine::Assign(_health, health)) HealthChanged(health);
}

}
