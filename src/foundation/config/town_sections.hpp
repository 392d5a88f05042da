#pragma once
// The numbers of the kingdom: the places for towns, the towns themselves, and their producers.
#include "blueprint_config.hpp"
#include "expression.hpp"
#include "reward_config.hpp"

struct TemplateConfig {
    float buildCost = 10;  // building material
    float buildTime = 60;  // seconds
    float startMoney = 50;
    bool buildOnStart = false;
    bool buildingUnlocked = false;  // true forbids building, in spite of the name
    int townHallUnlockLevel = 10;
    bool isEnemyTown = false;
    RiggedFightType riggedEnemyFightType = RiggedFightType::Unset;
    DESCRIBE(TemplateConfig, (buildCost, buildTime, startMoney, buildOnStart, buildingUnlocked, townHallUnlockLevel,
                              isEnemyTown, riggedEnemyFightType))
};

struct RegionTownConfig {
    TownLayoutType layout = TownLayoutType::Unset;
    TemplateConfig template_;
    DESCRIBE(RegionTownConfig, (layout, template_))
};

struct RegionConfig {
    OrderedMap<std::string, RegionTownConfig> towns;  // by location id
    DESCRIBE(RegionConfig, (towns))
};

struct KingdomConfig {
    OrderedMap<std::string, RegionConfig> regions = {{"1", {}}};
    DESCRIBE(KingdomConfig, (regions))
};

// The formulas take the town's level. The bonus is what the player buys after the town has risen; it covers all levels
// since the last bonus.
struct LayoutConfig {
    Expression gloryToLevel = "x^2*10+100";  // from level x to the next
    Expression moneyGained = "x^2*100+100";
    Expression diamondsGained = "3";
    Expression diamondsRequiredForBonus = "x*0.25+1";
    Expression moneyGainedFromBonus = "x^2*100+100";
    Expression experienceGainedFromBonus = "x^1.84+150";
    Expression keysGainedFromBonus = "1";
    double keyFindChanceFromBonus = 0.1;
    double additionalDiamondsRequiredForKey = 35;
    double maxKeysGainedInASingleBonus = 3;
    DESCRIBE(LayoutConfig, (gloryToLevel, moneyGained, diamondsGained, diamondsRequiredForBonus, moneyGainedFromBonus,
                            experienceGainedFromBonus, keysGainedFromBonus, keyFindChanceFromBonus,
                            additionalDiamondsRequiredForKey, maxKeysGainedInASingleBonus))
};

struct TownLayoutConfig {
    OrderedMap<ProducerType, ProducerConfigType> producers = defaultVariants();
    OrderedMap<ProducerType, double> producerProductionFactor = defaultFactors();
    LayoutConfig layout;

private:
    static OrderedMap<ProducerType, ProducerConfigType> defaultVariants();
    static OrderedMap<ProducerType, double> defaultFactors();
    DESCRIBE(TownLayoutConfig, (producers, producerProductionFactor, layout))
};

struct TownLayoutConfigs {
    OrderedMap<TownLayoutType, TownLayoutConfig> _configTypeToConfig;
    DESCRIBE(TownLayoutConfigs, (_configTypeToConfig))
};

struct GlobalTownConfig {
    float buildingCurrencyForLevel = 1;
    float levelToTradingPower = 0.05f;
    DESCRIBE(GlobalTownConfig, (buildingCurrencyForLevel, levelToTradingPower))
};

struct ProducerLevelRequirementConfig {
    ProducerType _producerType = ProducerType::Undefined;
    int _requiredLevel = 0;
    DESCRIBE(ProducerLevelRequirementConfig, (_producerType, _requiredLevel))
};
using ProducerLevelRequirements = std::vector<ProducerLevelRequirementConfig>;

// The formulas take the producer's level.
struct ProducerConfig {
    Expression gloryOutput = "x^2*0.25+5";  // in a tick of production
    Expression moneyOutput = "x^2*0.5+10";
    Expression moneyCost = "x^2*2 + 30";                                                   // from level x to the next
    OrderedMap<int, ProducerLevelRequirements> _producerLevelRequirements = {{-1, {{}}}};  // by the level to be reached
    DESCRIBE(ProducerConfig, (gloryOutput, moneyOutput, moneyCost, _producerLevelRequirements))
};

struct ProducerConfigs {
    OrderedMap<ProducerConfigType, ProducerConfig> _configTypeToConfig;
    DESCRIBE(ProducerConfigs, (_configTypeToConfig))
};

struct ProducerUpgradeConfig {
    std::vector<int> visualUpgradeLevel = {1, 15, 100};  // levels at which the building changes its look
    DESCRIBE(ProducerUpgradeConfig, (visualUpgradeLevel))
};

struct ProducerUpgradeConfigs {
    OrderedMap<ProducerType, ProducerUpgradeConfig> producerUpgradeConfigs = defaults();

private:
    static OrderedMap<ProducerType, ProducerUpgradeConfig> defaults();
    DESCRIBE(ProducerUpgradeConfigs, (producerUpgradeConfigs))
};

struct ProductionConfig {
    float offlineTimeProduction = 1;    // factor on what is earned while the game is closed
    float minimumOfflineDuration = 60;  // seconds the game must have been closed for the popup to appear
    float adBonus = 2;                  // factor on offline earnings that the player boosts
    float bonusUsePerDay = 3;
    float bonusTime = 14400;  // seconds
    float defaultValue = 1;   // factor on production without the bonus
    float bonusValue = 2;     // factor on production with the bonus
    float secondsPerTick = 1;
    int diamondCostsForAdBonus = 10;
    int diamondCostsOfflineEarningsBoost = 10;
    DESCRIBE(ProductionConfig,
             (offlineTimeProduction, minimumOfflineDuration, adBonus, bonusUsePerDay, bonusTime, defaultValue,
              bonusValue, secondsPerTick, diamondCostsForAdBonus, diamondCostsOfflineEarningsBoost))
};

struct WorkerManagerConfig {
    float _bonusDurationInHours = 12;
    float _bonusFactor = 2;
    DESCRIBE(WorkerManagerConfig, (_bonusDurationInHours, _bonusFactor))
};

struct BluePrintsConfig {
    std::vector<BluePrintConfig> bluePrintConfigs = {{}};
    double diamondsForSparePart = 5;  // paid for a part when none is missing
    DESCRIBE(BluePrintsConfig, (bluePrintConfigs, diamondsForSparePart))
};

struct BossTownConfig {
    OrderedMap<int, RewardConfig> rewards;  // by the level of the town
    int minLevelContiniousReward = 50;
    int continiousRewardLevelStep = 1;
    RewardConfig continiousReward;
    int levelToUnlockNextSetting = 40;  // opens the next region; negative: none does
    double timeTillResetInSecond = 259200;
    DESCRIBE(BossTownConfig, (rewards, minLevelContiniousReward, continiousRewardLevelStep, continiousReward,
                              levelToUnlockNextSetting, timeTillResetInSecond))
};

struct BossTownConfigs {
    OrderedMap<BossTownType, BossTownConfig> bossTowns = {{BossTownType::GrasSettingBoss, {}}};
    double costsToAddTime = 150;
    double additionalTimeInSeconds = 86400;
    DESCRIBE(BossTownConfigs, (bossTowns, costsToAddTime, additionalTimeInSeconds))
};
