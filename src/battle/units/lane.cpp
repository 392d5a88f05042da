#include "lane.hpp"
#include "foundation/config/unit_creation_data.hpp"

#include <cmath>

namespace SFL::Clashes {

void UnitSet::Add(Unit& unit) {
    if (_freed.empty()) {
        _places.push_back(&unit);
    } else {
        _places[_freed.back()] = &unit;
        _freed.pop_back();
    }
    collect();
}

bool UnitSet::Remove(const Unit& unit) {
    const auto place = std::ranges::find(_places, &unit);
    if (place == _places.end()) return false;
    *place = nullptr;
    _freed.push_back(std::size_t(place - _places.begin()));
    collect();
    return true;
}

void UnitSet::collect() {
    _units = _places;
    std::erase(_units, nullptr);
}

Lane::Lane(const LaneLayout& layout, const ConfigService& config) : Id(layout.Id) {
    const int count = std::max(config.ClashNumberOfFields(), 1);
    const Field& area = layout.Area;
    const float height = (area.Top - area.Bottom) / float(count);
    for (int index = 0; index < count; ++index) {
        const float bottom = area.Bottom + height * float(index);
        _fields.push_back({area.Left, bottom + height, area.Right, bottom});
    }
    const auto within = [&](int field) { return std::clamp(field, 0, count - 1); };
    _defenseField = within(int(std::nearbyint((1 - config.ClashDefenseLinePosition()) * float(count))));
    sideOf(UnitAllegiance::ATTACKER).SpawnField = within(config.ClashAttackerSpawnOffset());
    sideOf(UnitAllegiance::DEFENDER).SpawnField = within(count - config.ClashDefenderSpawnOffset());
}

const std::vector<Unit*>& Lane::EnemiesOf(const Unit& unit) const {
    return unit.IsAttacker() ? DefenderUnits() : AttackerUnits();
}

static bool isNearField(const Unit& unit, int field) {
    constexpr int minFieldDistance = 2;
    const int target = unit.TargetField - field;
    const int current = unit.CurrentField - field;
    const bool crossesIt = target * current < 0;
    return std::abs(target) <= minFieldDistance || std::abs(current) <= minFieldDistance || crossesIt;
}

glm::vec2 Lane::GetTargetPositionForField(const Unit& unit, int targetField) const {
    constexpr int maxPlaces = 7;
    static constexpr float places[maxPlaces][maxPlaces] = {{0.5f},
                                                           {0.3f, 0.7f},
                                                           {0, 0.5f, 1},
                                                           {0, 0.35f, 0.65f, 1},
                                                           {0, 0.25f, 0.5f, 0.75f, 1},
                                                           {0, 0.2f, 0.4f, 0.6f, 0.8f, 1},
                                                           {0, 0.17f, 0.34f, 0.5f, 0.67f, 0.84f, 1}};
    int neighbours = 0;
    int newerNeighbours = 0;  // units that were spawned later stand further to the left
    for (const Unit* other : UnitsOf(unit.Allegiance)) {
        if (other == &unit || other->Values.MovementType != unit.Values.MovementType) continue;
        if (!isNearField(*other, targetField)) continue;
        ++neighbours;
        if (other->SpawnID > unit.SpawnID) ++newerNeighbours;
    }
    const float share = places[std::min(neighbours, maxPlaces - 1)][newerNeighbours % maxPlaces];
    const Field& field = _fields.at(targetField);
    const float margin = 0.15f * std::abs(field.Right - field.Left);
    return {std::lerp(field.Left + margin, field.Right - margin, share), field.Center().y};
}

Unit& Lane::SpawnUnit(const Card& card, UnitAllegiance allegiance) {
    Side& side = sideOf(allegiance);
    Unit& unit = _everSpawned.emplace_back(card, allegiance, *this, side.NextSpawnID++);
    unit.CurrentField = side.SpawnField;
    unit.TargetField = side.SpawnField;
    unit.Position = _fields[side.SpawnField].Center();
    side.Units.Add(unit);
    OnUnitSpawned(unit);
    return unit;
}

void Lane::RemoveDestroyedUnit(const Unit& unit) {
    OnUnitDestroyed(unit);
    if (sideOf(unit.Allegiance).Units.Remove(unit)) return;
    const std::string list = unit.IsAttacker() ? "attackerlist" : "defenderlist";
    engine::LogError("Couldn't remove unit with allegiance " + engine::NameOf(unit.Allegiance) + " from " + list +
                     " in lane (" + std::to_string(Id) + ")");
}

}
