/*
 * Gathers a unit's stats as plain numbers, where UnitLevelData holds formulas for most of them.
 */
#pragma once
#include <vector>

#include "kinds.hpp"
#include "unit_drain.hpp"

// The values of a unit at one level.
struct UnitCreationData {
    int Level = 0;
    int Manacost = 0;
    float MaxHitpoints = 0;
    int Movement = 0;
    float UnitDamage = 0;
    float CastleDamage = 0;
    int AttackCooldown = 0;
    int Reach = 0;
    int AreaOfEffect = 0;
    ::MovementType MovementType = ::MovementType::Ground;
    // The leading :: is needed, as the field above hides the type's name.
    std::vector<::MovementType> AttackTypes = {};
    UnitDrainConfig DrainDamage = {};
};
