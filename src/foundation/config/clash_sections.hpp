#pragma once
// The card battle: its arena, its units, and what it pays. Rates are per round.
#include <optional>

#include "expression.hpp"
#include "reward_config.hpp"
#include "unit_drain.hpp"

struct ClashConfigs {
    float _gameTime = 120;  // seconds
    int _numberOfFields = 41;
    int _defenderSpwanOffset = 1;  // fields between the castle's end of the lane and the place where defenders appear
    int _attackerSpwanOffset = 5;
    float _defenseLinePosition = 0.5f;  // 0 at the castle, 1 at the camp
    float _defenseHealthDamage = 0.1f;  // share of the full health
    float _absoluteDefenseHealthDamage = 25;
    int _roundsTillDefenseHealthDamage = 4;
    float _turnTime = 0.5f;  // seconds of a round
    float _castleHealth = 2000;
    float _siegeCampHealth = 2000;
    UnitDrainConfig _defaultDrainDamage = {._drainDamage = {{1, 0, 0}}, ._explosionDamage = {{0, 1, 1}}};
    float _gameTimeDamageModifier = 0.1f;
    DESCRIBE(ClashConfigs,
             (_gameTime, _numberOfFields, _defenderSpwanOffset, _attackerSpwanOffset, _defenseLinePosition,
              _defenseHealthDamage, _absoluteDefenseHealthDamage, _roundsTillDefenseHealthDamage, _turnTime,
              _castleHealth, _siegeCampHealth, _defaultDrainDamage, _gameTimeDamageModifier))
};

struct ClashCardHandConfigs {
    int _startCards = 2;
    int _maxCards = 5;
    float _cardDrawRate = 0.15f;
    int _minCardDrawManacost = 1;  // mana for the first card that is drawn early; each further one costs more
    int _maxCardDrawManacost = 4;
    DESCRIBE(ClashCardHandConfigs, (_startCards, _maxCards, _cardDrawRate, _minCardDrawManacost, _maxCardDrawManacost))
};

struct ClashManaConfigs {
    int _startManacrystal = 2;
    int _startMana = 0;
    int _maxMana = 10;
    float _manaRegenerationRate = 0.25f;
    float _manaUnlockRate = 0.064f;
    float _manaRegenerationMalus = 0.33f;  // share of the regeneration time that each lane with a malus adds
    bool _enableManaRegenerationMalus = true;
    int _amountOfManaForGraveyardDrop = 0;
    DESCRIBE(ClashManaConfigs, (_startManacrystal, _startMana, _maxMana, _manaRegenerationRate, _manaUnlockRate,
                                _manaRegenerationMalus, _enableManaRegenerationMalus, _amountOfManaForGraveyardDrop))
};

struct UnitQualityData {
    Expression _upgradeCostsExperience;  // to reach level x
    int _maxUnitLevel = 0;               // number of levels; the first is 0
    DESCRIBE(UnitQualityData, (_upgradeCostsExperience, _maxUnitLevel))
};

struct UnitQualityConfigs {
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
    int _maxAmoutOfOneUnitType = 4;
    OrderedMap<std::string, UnitCollectionData> _unitCollectionData = defaultUnits();
    int MaxSlotLevel = 1;
    OrderedMap<int, Expression> SlotUpgradeCosts = {{0, "400*2^x"}, {1, "800*2^x"}};  // by the slot's level
    OrderedMap<int, Expression> SlotUpgradeExpCosts = {{0, "2000 + 2000*x"}, {1, "3000 + 3000*x"}};
    std::vector<UnitSlotConfig> StartSlotConfigs = {{1, 1}, {1, 1}, {0, 1}, {0, 1}, {0, 1}, {0, 1}, {0, 1}, {0, 1}};

private:
    static OrderedMap<std::string, UnitCollectionData> defaultUnits();
    DESCRIBE(UnitCollectionDataConfig,
             (_deckSlotUnlockValue, _attackerStartDeck, _defenderStartDeck, _maxAmoutOfOneUnitType, _unitCollectionData,
              MaxSlotLevel, SlotUpgradeCosts, SlotUpgradeExpCosts, StartSlotConfigs))
};

template <class T> using ByChest = OrderedMap<std::string, T>;

struct ClashRewardConfig {
    // Ascending upper bounds of a random number.
    ByChest<double> _chestValues = {{"chest1", 100}, {"chest2", 500}, {"chest3", 2000}};
    // Lowers the bound of chest1 for each chest1 won in a row.
    float _chest1ValueDeteriation = 0.05f;
    Expression _experienceOverTime = "5x";  // x: seconds of the fight
    double _winExperienceModifier = 3;
    double _fightPart = 0.2;  // share of the experience that the fight pays; its chest holds the rest
    ByChest<double> _chestExperienceModifier = {{"chest1", 1}, {"chest2", 1.2f}, {"chest3", 1.5}};
    RewardConfig _additionalWinReward = {{{RewardType::Gold, 300}}};
    DESCRIBE(ClashRewardConfig, (_chestValues, _chest1ValueDeteriation, _experienceOverTime, _winExperienceModifier,
                                 _fightPart, _chestExperienceModifier, _additionalWinReward))
};

struct ClashChestRewardConfig {
    RewardConfig reward;
    int frequency = 10;  // its weight in the draw
    bool isExciting = false;
    DESCRIBE(ClashChestRewardConfig, (reward, frequency, isExciting))
};

struct ClashChestConfig {
    ByChest<std::vector<ClashChestRewardConfig>> rewards = {{"chest1", {{}}}, {"chest2", {{}}}, {"chest3", {{}}}};
    ByChest<int> numberOfRewards = {{"chest1", 2}, {"chest2", 3}, {"chest3", 4}};  // including the experience
    // Seconds that opening it takes on the screen.
    ByChest<float> openingTimeNormal = {{"chest1", 2}, {"chest2", 3}, {"chest3", 6}};
    ByChest<float> openingTimeExciting = {{"chest1", 3}, {"chest2", 4}, {"chest3", 7}};
    ByChest<float> openingTimeVeryExciting = {{"chest1", 4}, {"chest2", 6}, {"chest3", 8}};
    DESCRIBE(ClashChestConfig,
             (rewards, numberOfRewards, openingTimeNormal, openingTimeExciting, openingTimeVeryExciting))
};

struct ClashInventoryConfig {
    ByChest<int> _chestUnlockTime = {{"chest1", 60}, {"chest2", 480}, {"chest3", 1440}};  // minutes
    float _openingTimeInMinToKey = 30;
    Expression _slotUnlockValue = "200x";  // x: 1 for the first slot that is bought
    Expression _chestUnlockValue = "36x";  // x: minutes left
    int _numberFreeSlots = 3;
    int _floatingMinutes = 10;  // how long a chest waits for a free slot
    float _openingTimeModifierAdBonus = 0.8f;
    DESCRIBE(ClashInventoryConfig, (_chestUnlockTime, _openingTimeInMinToKey, _slotUnlockValue, _chestUnlockValue,
                                    _numberFreeSlots, _floatingMinutes, _openingTimeModifierAdBonus))
};

struct ClashExperienceBonusConfig {
    int PotionBonusTimeInMinutes = 240;
    float AdBonus = 0.5f;  // 0.5 adds half of the experience; the bonuses are summed
    float PotionBonus = 1;
    DESCRIBE(ClashExperienceBonusConfig, (PotionBonusTimeInMinutes, AdBonus, PotionBonus))
};

// A scripted fight.
struct ClashRiggedFightConfig {
    DrawType AttackerDrawType = DrawType::RIGGED;
    DrawType DefenderDrawType = DrawType::NORMAL;
    OrderedMap<std::string, int> UnitLevelDefender = {{"SteamRifleman", 0}};
    std::vector<std::string> AttackerUnits = {"ShieldCarrier", "SteamRifleman", "ShieldCarrier", "ShieldCarrier",
                                              "SteamRifleman"};
    std::vector<std::string> DefenderUnits = {"SteamRifleman", "SteamAxe"};
    float CastleDamageModifier = 2;
    float CastleHealthModifier = 1;
    bool UsePlayerDeck = false;
    std::vector<int> BlockedDefenderLanes = {2};
    bool CanDiscardChests = false;
    bool CanConcedeFight = true;
    int DefenderManaUnlocked = 2;
    int DefenderStartMana = 1;
    bool DefendersUnitsDieOnFatalCampBlow = false;
    bool DefenderMayOnlyDrawPredefinedCards = false;
    bool UseAITurnSkip = true;
    bool UseAIRandomizers = true;
    int AttackerStartMana = 2;  // negative: the value of other fights
    DESCRIBE(ClashRiggedFightConfig,
             (AttackerDrawType, DefenderDrawType, UnitLevelDefender, AttackerUnits, DefenderUnits, CastleDamageModifier,
              CastleHealthModifier, UsePlayerDeck, BlockedDefenderLanes, CanDiscardChests, CanConcedeFight,
              DefenderManaUnlocked, DefenderStartMana, DefendersUnitsDieOnFatalCampBlow,
              DefenderMayOnlyDrawPredefinedCards, UseAITurnSkip, UseAIRandomizers, AttackerStartMana))
};

struct ClashRiggedFightsConfig {
    OrderedMap<RiggedFightType, ClashRiggedFightConfig> RiggedFights = {{RiggedFightType::TutorialFightAdvanced, {}},
                                                                        {RiggedFightType::TutorialFightBasics, {}}};
    DESCRIBE(ClashRiggedFightsConfig, (RiggedFights))
};
