/*
 * Defines the configurable stats and upgrade costs of units, the limits for each quality, and the
 * collection with its start decks, unlock costs and slots. Most values that grow with a level are
 * kept as formulas in x. A unit refers to its quality by an enum value, which is also the key of
 * UnitQualityConfigs.
 */
#pragma once
// The units of the card battle, and what their cards cost.
#include "expression.hpp"
#include "foundation/ordered_map.hpp"
#include "kinds.hpp"
#include "unit_drain.hpp"

struct UnitQualityData {
    Expression _upgradeCostsExperience;  // to reach level x
    // A value of 10 allows the levels 0 to 9.
    int _maxUnitLevel = 0;               // number of levels; the first is 0
    DESCRIBE(UnitQualityData, (_upgradeCostsExperience, _maxUnitLevel))
};

struct UnitQualityConfigs {
    // The function is declared further down, but an initializer of a member may use the whole
    // class. It has to be static, as the object is still under construction.
    OrderedMap<UnitQualities, UnitQualityData> _unitQualityData = defaults();

private:
    static OrderedMap<UnitQualities, UnitQualityData> defaults();
    DESCRIBE(UnitQualityConfigs, (_unitQualityData))
};

// The formulas take the card's level.
struct UnitLevelData {
    Expression _upgradeCostsGold;  // to reach level x
    UnitQualities _quality = UnitQualities::Common;
    Expression _manaCost;
    Expression _maxHitpoints;
    Expression _movement;
    Expression _unitDamage;
    Expression _castleDamage;
    Expression _attackCooldown;
    Expression _reach;
    Expression _areaOfEffect;
    MovementType _movementType = MovementType::Ground;
    std::vector<MovementType> _attackTypes;
    // The numbers are mana, crystals and cards, so by default the drain and the explosion each
    // take 1 mana. A bare UnitDrainConfig has neither damage. Designated initializers must keep
    // the order in which the fields are declared.
    UnitDrainConfig _drainDamage = {._drainDamage = {{1, 0, 0}}, ._explosionDamage = {{1, 0, 0}}};
    DESCRIBE(UnitLevelData,
             (_upgradeCostsGold, _quality, _manaCost, _maxHitpoints, _movement, _unitDamage, _castleDamage,
              _attackCooldown, _reach, _areaOfEffect, _movementType, _attackTypes, _drainDamage))
};

struct UnitLevelDataConfig {
    OrderedMap<std::string, UnitLevelData> _unitLevelData = defaults();

private:
    static OrderedMap<std::string, UnitLevelData> defaults();
    DESCRIBE(UnitLevelDataConfig, (_unitLevelData))
};

struct UnitCollectionData {
    int _unlocklevel = 0;  // level of the kingdom
    bool _unlocked = false;
    double _unlockCostGold = 0;
    double _unlockCostExp = 0;
    DESCRIBE(UnitCollectionData, (_unlocklevel, _unlocked, _unlockCostGold, _unlockCostExp))
};

struct UnitSlotConfig {
    int StartSlotLevel = 0;  // 0 is locked
    int UnitLevelBonusPerSlotLevel = 0;
    DESCRIBE(UnitSlotConfig, (StartSlotLevel, UnitLevelBonusPerSlotLevel))
};

struct UnitCollectionDataConfig {
    Expression _deckSlotUnlockValue = "200x";
    std::vector<std::string> _attackerStartDeck = {"SmallAxe", "SmallAxe", "SteamAxe",      "SteamAxe",
                                                   "SteamAxe", "SteamAxe", "SteamRifleman", "SteamRifleman"};
    std::vector<std::string> _defenderStartDeck = {"SteamAxe", "SteamRifleman"};
    // The attacker's start deck holds SteamAxe four times and so just reaches this limit.
    int _maxAmoutOfOneUnitType = 4;
    OrderedMap<std::string, UnitCollectionData> _unitCollectionData = defaultUnits();
    int MaxSlotLevel = 1;
    OrderedMap<int, Expression> SlotUpgradeCosts = {{0, "400*2^x"}, {1, "800*2^x"}};  // by the slot's level
    OrderedMap<int, Expression> SlotUpgradeExpCosts = {{0, "2000 + 2000*x"}, {1, "3000 + 3000*x"}};
    // One entry for each of eight slots, as start level and bonus: the first two slots begin at
    // level 1, the other six are locked.
    std::vector<UnitSlotConfig> StartSlotConfigs = {{1, 1}, {1, 1}, {0, 1}, {0, 1}, {0, 1}, {0, 1}, {0, 1}, {0, 1}};

private:
    static OrderedMap<std::string, UnitCollectionData> defaultUnits();
    DESCRIBE(UnitCollectionDataConfig,
             (_deckSlotUnlockValue, _attackerStartDeck, _defenderStartDeck, _maxAmoutOfOneUnitType, _unitCollectionData,
              MaxSlotLevel, SlotUpgradeCosts, SlotUpgradeExpCosts, StartSlotConfigs))
};
