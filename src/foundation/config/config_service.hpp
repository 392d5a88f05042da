#pragma once
#include "config.hpp"
#include "engine/core/shape_random.hpp"

// Holds the document that this run plays with.
class IConfigSource {
public:
    virtual ~IConfigSource() = default;
    virtual const Config& Document() = 0;
};

// The spot of a town. A town's record converts to it.
struct TownKey {
    int RegionID;
    std::string_view LocationID;
};

// What a unit can do at one level.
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
    std::vector<::MovementType> AttackTypes = {};
    UnitDrainConfig DrainDamage = {};
};

// Where every rule of the game reads its numbers. It finds the way through the document, evaluates formulas at a level,
// and rounds where it says so. Asking for something that the document lacks throws, unless the answer is a pointer.
class ConfigService {
public:
    explicit ConfigService(IConfigSource& source);
    const ::Config& Config() const { return _source.Document(); }

    // Producers, by their variant or by their place. A price is that of the step from the level to the next.
    ProducerConfigType ProducerVariant(TownKey town, ProducerType type) const {
        return layoutOf(town).producers.at(type);
    }
    double ProducerGloryOutput(ProducerConfigType variant, double level) const;
    double ProducerGloryOutput(TownKey town, ProducerType type, double level) const;
    double ProducerMoneyOutput(ProducerConfigType variant, double level) const;
    double ProducerMoneyOutput(TownKey town, ProducerType type, double level) const;
    double ProducerMoneyCost(ProducerConfigType variant, double level) const;  // rounded down
    double ProducerMoneyCost(TownKey town, ProducerType type, double level) const;
    double ProducerProductionBonusOfLayout(TownKey town, ProducerType type) const;
    const std::vector<int>& ProducerVisualUpgradeLevel(ProducerType type) const;
    ProducerLevelRequirements ProducerLevelRequirementsForUpgrade(ProducerConfigType variant, int levelToReach) const;

    const RegionTownConfig& TownConfig(TownKey town) const;
    const TemplateConfig& TownTemplate(TownKey town) const { return TownConfig(town).template_; }
    double TownTemplateBuildCost(TownKey town) const;  // rounded down
    double TownTemplateBuildTime(TownKey town) const { return TownTemplate(town).buildTime; }
    double TownTemplateStartMoney(TownKey town) const { return TownTemplate(town).startMoney; }
    double TownTemplateTownHallUnlockLevel(TownKey town) const { return TownTemplate(town).townHallUnlockLevel; }
    bool TownTemplateBuildOnStart(TownKey town) const { return TownTemplate(town).buildOnStart; }
    bool TownTemplateBuildingLocked(TownKey town) const { return TownTemplate(town).buildingUnlocked; }

    const LayoutConfig& TownLayout(TownKey town) const { return layoutOf(town).layout; }
    double TownLayoutGloryToLevel(TownKey town, double level) const;
    double TownLayoutGloryToLevel(int regionID, std::string_view locationID, double level) const;  // rounded down
    double TownLayoutMoneyGained(TownKey town, double level) const;
    double TownLayoutDiamondsGained(TownKey town, double level) const;

    // The bonus for one level, or for all above the first up to the second.
    double TownLayoutDiamondsRequired(TownKey town, double level) const;  // rounded down
    double TownLayoutDiamondsRequired(TownKey town, double from, double to) const;
    double TownLayoutMoneyGainedFromBonus(TownKey town, double level) const;
    double TownLayoutMoneyGainedFromBonus(TownKey town, double from, double to) const;
    double TownLayoutExperienceGainedFromBonus(TownKey town, double level) const;
    double TownLayoutExperienceGainedFromBonus(TownKey town, double from, double to) const;
    double TownLayoutKeysGainedFromBonus(TownKey town, double level) const;  // drawn anew by every call
    double TownLayoutKeysGainedFromBonus(TownKey town, double from, double to) const;

    double BossTownTimer(BossTownType boss) const { return bossOf(boss).timeTillResetInSecond; }
    const RewardConfig* BossTownReward(BossTownType boss, int level) const { return bossOf(boss).rewards.Find(level); }
    const auto& BossTownRewards(BossTownType boss) const { return bossOf(boss).rewards; }
    int BossTownUnlockRegionLevel(BossTownType boss) const { return bossOf(boss).levelToUnlockNextSetting; }
    int BossTownInfiniteRewardMinLevel(BossTownType boss) const { return bossOf(boss).minLevelContiniousReward; }
    const RewardConfig& BossTownInfiniteReward(BossTownType boss) const { return bossOf(boss).continiousReward; }
    int BossTownInfiniteRewardLevelStep(BossTownType boss) const { return bossOf(boss).continiousRewardLevelStep; }
    double BossTownCostsToAddTime() const { return Config().bossTownConfigs.costsToAddTime; }
    double BossTownAdditionalTimeInSeconds() const { return Config().bossTownConfigs.additionalTimeInSeconds; }

    double ManagerUsesCosts(double usesBeyondAllowed) const;
    const RewardConfig* TutorialsReward(std::string_view tutorial) const;
    int VIPPointsForPackages(std::string_view productId) const;

    double CurrencyDiamondsToBuildSecond() const { return Config().currency.diamondsToBuildSecond; }
    double CurrencyDiamondsToTimeWarpSeconds() const { return Config().currency.diamondsToTimewarpSeconds; }
    double CurrencyMaximumDiamondCost() const { return Config().currency.maximumDiamondCost; }
    double CurrencyDiamondsToBuildingMaterial() const { return Config().currency.diamondsToBuildingMaterial; }
    double AdsSecondsBetweenAds() const { return Config().ads.secondsBetweenAds; }
    bool AdsUseSecondsBetweenAds() const { return Config().ads.useSecondsBetweenAds; }
    double AdsPoolSize() const { return Config().ads.poolSize; }
    bool AdsUsePoolSize() const { return Config().ads.usePoolSize; }
    bool AdsResetPoolOnStart() const { return Config().ads.resetPoolOnStart; }
    double TownBuildingCurrencyForLevel() const { return Config().globalTownConfig.buildingCurrencyForLevel; }
    double TownLevelToTradingPower() const { return Config().globalTownConfig.levelToTradingPower; }
    double PowerUpTimeWarpTownDuration() const { return Config().powerUps.timeWarps.townTimewarpDuration; }
    double PowerUpTimeWarpRegionDuration() const { return Config().powerUps.timeWarps.regionTimewarpDuration; }
    double ProductionOfflineTimeProduction() const { return Config().production.offlineTimeProduction; }
    double ProductionMinimumOfflineDuration() const { return Config().production.minimumOfflineDuration; }
    double ProductionAdBonus() const { return Config().production.adBonus; }
    double ProductionBonusUsePerDay() const { return Config().production.bonusUsePerDay; }
    double ProductionBonusTime() const { return Config().production.bonusTime; }
    double ProductionBonusValue() const { return Config().production.bonusValue; }
    double ProductionDefaultValue() const { return Config().production.defaultValue; }
    float ProductionTickInSeconds() const { return Config().production.secondsPerTick; }
    int ProductionDiamondCostsForAdBonus() const { return Config().production.diamondCostsForAdBonus; }
    int ProductionDiamondCostsOfflineEarningsBoost() const {
        return Config().production.diamondCostsOfflineEarningsBoost;
    }
    const auto& DailyBonusSmallRevealedRewards() const { return Config().dailyBonusConfig.smallRevealedRewards; }
    const auto& DailyBonusSmallHiddenRewards() const { return Config().dailyBonusConfig.smallHiddenRewards; }
    const auto& DailyBonusMediumRevealedRewards() const { return Config().dailyBonusConfig.mediumRevealedRewards; }
    const auto& DailyBonusMediumHiddenRewards() const { return Config().dailyBonusConfig.mediumHiddenRewards; }
    const auto& DailyBonusLargeRewards() const { return Config().dailyBonusConfig.largeRewards; }
    float DailyBonusCardLifePeriodInSeconds() const { return Config().dailyBonusConfig.cardLifePeriodInSeconds; }
    float BuyDailyBonusRewardDiamondCosts() const { return Config().dailyBonusConfig.buyDailyBonusRewardDiamondCosts; }
    float MinTimeBetweenSaves() const { return Config().silentSaveConfig.minTimeBetweenSaves; }
    float MaxTimeBetweenSaves() const { return Config().silentSaveConfig.maxTimeBetweenSaves; }
    const auto& TutorialIdsAfterWhichToSave() const { return Config().silentSaveConfig.tutorialIdsAfterWhichToSave; }
    const auto& WheelNames() const { return Config().wheelConfig.names; }
    const auto& WheelSurnames() const { return Config().wheelConfig.surnames; }
    const auto& WonderConfig() const { return Config().wonderConfig; }
    float WorkerManagerBonusFactor() const { return Config().workerManagerConfig._bonusFactor; }
    float WorkerManagerBonusDuration() const { return Config().workerManagerConfig._bonusDurationInHours; }

    float ClashGameTime() const { return Config().clashConfigs._gameTime; }
    int ClashNumberOfFields() const { return Config().clashConfigs._numberOfFields; }
    int ClashAttackerSpawnOffset() const { return Config().clashConfigs._attackerSpwanOffset; }
    int ClashDefenderSpawnOffset() const { return Config().clashConfigs._defenderSpwanOffset; }
    float ClashDefenseLinePosition() const { return Config().clashConfigs._defenseLinePosition; }
    float ClashTurnTime() const { return Config().clashConfigs._turnTime; }
    float CastleHealth() const { return Config().clashConfigs._castleHealth; }
    int ClashStartCards() const { return Config().clashCardHandConfigs._startCards; }
    int ClashMaxCards() const { return Config().clashCardHandConfigs._maxCards; }
    float ClashCardDrawRate() const { return Config().clashCardHandConfigs._cardDrawRate; }
    int ClashMinCardDrawManacost() const { return Config().clashCardHandConfigs._minCardDrawManacost; }
    int ClashMaxCardDrawManacost() const { return Config().clashCardHandConfigs._maxCardDrawManacost; }
    int ClashStartManacrystal() const { return Config().clashManaConfigs._startManacrystal; }
    int ClashStartMana() const { return Config().clashManaConfigs._startMana; }
    int ClashMaxMana() const { return Config().clashManaConfigs._maxMana; }
    float ClashManaRegenerationRate() const { return Config().clashManaConfigs._manaRegenerationRate; }
    float ClashManaUnlockRate() const { return Config().clashManaConfigs._manaUnlockRate; }
    float ClashManaRegenerationMalus() const { return Config().clashManaConfigs._manaRegenerationMalus; }
    bool ClashManaRegenerationMalusEnabled() const { return Config().clashManaConfigs._enableManaRegenerationMalus; }

    float ClashAITurnTime() const { return ai().Turntime; }
    float ClashAIMinUrgency() const { return ai().MinUrgency; }
    int ClashAIMaxAICommandsPerTurn() const { return ai().MaxAICommandsPerTurn; }
    float ClashAIZeroCostStrength() const { return ai().ZeroCostStrength; }
    float ClashAIAverageStrengthGrowthPerLevel() const { return ai().AverageStrengthGrowthPerLevel; }
    float ClashAIValueOfDirectCounter() const { return ai().ValueOfDirectCounter; }
    float ClashAIValueOfSemiCounter() const { return ai().ValueOfSemiCounter; }
    float ClashAIPlayCardWeight() const { return ai().ClashAIPlayCardUtilityConfig_.Weight; }
    float ClashAIPlayCardRandomWeight() const { return ai().ClashAIPlayCardUtilityConfig_.RandomWeightRange; }
    float ClashAIPreserveCardWeight() const { return ai().PreserveCardUtilityConfig.Weight; }
    float ClashAIPreserveCardRandomWeight() const { return ai().PreserveCardUtilityConfig.WeightRange; }
    float ClashAIPlayNothingWeight() const { return ai().ClashAIPlayNothingUtilityConfig_.Weight; }
    float ClashAIPlayNothingRandomWeight() const { return ai().ClashAIPlayNothingUtilityConfig_.WeightRange; }
    float ClashAIConserveManaWeight() const { return ai().ConserveManaUtilityConfig.Weight; }
    float ClashAIConserveManaRandomWeightReduction() const { return ai().ConserveManaUtilityConfig.WeightRange; }
    float ClashAIUseResourcesWeight() const { return ai().UseManaUtilityConfig.Weight; }
    float ClashAIAttackWeight() const { return ai().AttackUtilityConfig.Weight; }
    float ClashAIAttackRandomWeightRange() const { return ai().AttackUtilityConfig.WeightRange; }
    float ClashAIDiscardCardWeight() const { return ai().DiscardCardUtilityConfig.Weight; }
    float ClashAIDiscardCardRandomWeight() const { return ai().DiscardCardUtilityConfig.WeightRange; }
    float ClashAIDrawCardWeight() const { return ai().DrawCardUtilityConfig.Weight; }
    float ClashAIDrawCardRandomWeight() const { return ai().DrawCardUtilityConfig.WeightRange; }

    const UnitLevelData& GetUnitLevelData(std::string_view unit) const;
    UnitCreationData GetUnitCreationData(std::string_view unit, int level) const;  // all rounded, halves to even
    double UnitUpgradeCostsGold(std::string_view unit, int currentLevel) const;
    const Expression& UnitUpgradeCostsExperienceExpression(UnitQualities quality) const;
    double UnitUpgradeCostsExperience(UnitQualities quality, int targetLevel) const;
    int GetMaxUnitLevel(UnitQualities quality) const;
    int GetUnitUnlockLevel(std::string_view unit) const { return unlockOf(unit)._unlocklevel; }
    bool IsUnitUnlockedFromBeginning(std::string_view unit) const { return unlockOf(unit)._unlocked; }
    double GetUnitUnlockGoldCost(std::string_view unit) const { return unlockOf(unit)._unlockCostGold; }
    double GetUnitUnlockExpCost(std::string_view unit) const { return unlockOf(unit)._unlockCostExp; }

    const std::string& GetLeagueNameLocalizeString(int league) const;
    const ClashRiggedFightConfig& GetRiggedFightConfig(RiggedFightType fight) const;
    const std::vector<std::string>& GetMessagesForRoom(std::string_view room) const;
    bool ChatRoomContainsMessage(std::string_view message, std::string_view room) const;

private:
    using PerLevel = double (ConfigService::*)(TownKey, double) const;
    double sum(PerLevel perLevel, TownKey town, double from, double to) const;
    const TownLayoutConfig& layoutOf(TownKey town) const;
    const ProducerConfig& producerOf(ProducerConfigType variant) const;
    const BossTownConfig& bossOf(BossTownType boss) const;
    const UnitCollectionData& unlockOf(std::string_view unit) const;
    const ClashAIConfigs& ai() const { return Config().clashAIConfigs; }

    IConfigSource& _source;
    mutable engine::Random _keyLuck;
};
