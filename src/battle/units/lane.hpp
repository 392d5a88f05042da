#pragma once
#include <deque>

#include "engine/core/names.hpp"
#include "unit.hpp"

namespace SFL::Clashes {

// A rectangle on the ground, with the camp towards its bottom and the castle towards its top.
struct Field {
    float Left = 0;
    float Top = 0;
    float Right = 0;
    float Bottom = 0;

    glm::vec2 Center() const { return {(Left + Right) / 2, (Bottom + Top) / 2}; }
};

// The number of a lane and its place. The rectangle only matters for where units are shown, not for the rules.
struct LaneLayout {
    int Id = 0;
    Field Area;
};

// The units of one side of a lane. A new unit takes the place that was freed last. Where units are equal in all that a
// rule compares, the first in this order wins.
class UnitSet {
public:
    const std::vector<Unit*>& InOrder() const { return _units; }
    void Add(Unit& unit);
    bool Remove(const Unit& unit);  // returns false if the unit is not in the set

private:
    void collect();

    std::vector<Unit*> _places;  // null for a freed place
    std::vector<std::size_t> _freed;
    std::vector<Unit*> _units;
};

// A row of equal fields, numbered from the camp to the castle. The lane spawns and owns the units on it.
class Lane {
public:
    Lane(const LaneLayout& layout, const ConfigService& config);
    Lane(const Lane&) = delete;

    const std::vector<Field>& Fields() const { return _fields; }
    int NumberOfFields() const { return int(_fields.size()); }
    float FieldHeight() const { return _fields[0].Top - _fields[0].Bottom; }
    int DefenseFieldIndex() const { return _defenseField; }
    int SpawnField(UnitAllegiance side) const { return sideOf(side).SpawnField; }

    const std::vector<Unit*>& UnitsOf(UnitAllegiance side) const { return sideOf(side).Units.InOrder(); }
    const std::vector<Unit*>& AttackerUnits() const { return UnitsOf(UnitAllegiance::ATTACKER); }
    const std::vector<Unit*>& DefenderUnits() const { return UnitsOf(UnitAllegiance::DEFENDER); }
    const std::vector<Unit*>& EnemiesOf(const Unit& unit) const;

    // The point in the field where the unit stands. Units that are near, of the same side and layer, are spread across
    // the lane.
    glm::vec2 GetTargetPositionForField(const Unit& unit, int targetField) const;

    Unit& SpawnUnit(const Card& card, UnitAllegiance side);
    void RemoveDestroyedUnit(const Unit& unit);

    const int Id;
    engine::Event<Unit> OnUnitSpawned;
    engine::Event<Unit> OnUnitDestroyed;  // raised while the unit is still on the lane

private:
    struct Side {
        int SpawnField = 0;
        int NextSpawnID = 0;
        UnitSet Units;
    };

    const Side& sideOf(UnitAllegiance side) const { return _sides.at(std::size_t(side)); }
    Side& sideOf(UnitAllegiance side) { return _sides.at(std::size_t(side)); }

    std::vector<Field> _fields;
    int _defenseField;
    std::array<Side, 2> _sides;
    std::deque<Unit> _everSpawned;
};

}
