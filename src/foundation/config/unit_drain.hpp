/*
 * Holds the settings of a drain that repeats at an interval of turns and ends in an explosion,
 * each of the two with its own damage.
 */
#pragma once
#include <optional>

#include "engine/core/describe.hpp"

struct UnitDrainDamageConfig {
    int _numberOfManaDepleted = 1;
    int _numberOfCrystalsDestroyed = 0;
    int _numberOfCardsDestroyed = 0;
    DESCRIBE(UnitDrainDamageConfig, (_numberOfManaDepleted, _numberOfCrystalsDestroyed, _numberOfCardsDestroyed))
};

// What a defending unit does once it has reached the siege camp.
struct UnitDrainConfig {
    bool _overrideForUnit = false;
    int numberOfDrainsBeforeExplosion = 3;
    int numberOfTurnsBetweenDrains = 4;
    // Having no value differs from a UnitDrainDamageConfig left at its defaults, which depletes 1
    // mana.
    std::optional<UnitDrainDamageConfig> _drainDamage;
    std::optional<UnitDrainDamageConfig> _explosionDamage;
    DESCRIBE(UnitDrainConfig, (_overrideForUnit, numberOfDrainsBeforeExplosion, numberOfTurnsBetweenDrains,
                               _drainDamage, _explosionDamage))
};
