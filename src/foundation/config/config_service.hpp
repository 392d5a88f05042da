/*
 * Gives game code typed access to the configuration without including its full definition. A
 * ConfigService asks its IConfigSource for the document at each lookup and keeps no numbers of its
 * own. Callers name a town with a TownKey; from there a lookup leads to the town's template or to
 * its layout, and from the layout to the producer variants. Returned references and pointers lead
 * into the document, so they must not be used after it is gone.
 */
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "kinds.hpp"

namespace engine {
class RandomGenerator;
}
// Declared only by name to keep config.hpp out of every file that includes this header. A caller
// that looks inside one of these types has to include its definition.
struct Expression;
struct BossTownConfig;
struct ClashAIConfigs;
struct ClashRiggedFightConfig;
struct Config;
struct DailyRewardConfig;
struct LayoutConfig;
struct ProducerConfig;
struct ProducerLevelRequirementConfig;
struct RegionTownConfig;
struct RewardConfig;
struct TemplateConfig;
struct TownLayoutConfig;
struct UnitCollectionData;
struct UnitCreationData;
struct UnitLevelData;
struct WonderConfig;
template <class Key, class T> class OrderedMap;
using DailyRewards = std::vector<DailyRewardConfig>;
using ProducerLevelRequirements = std::vector<ProducerLevelRequirementConfig>;

// Provides the configuration that this run plays with.
class IConfigSource {
public:
    // Virtual so that a source can be deleted through this interface.
    virtual ~IConfigSource() = default;
    // Called again for each step of a lookup: ProducerMoneyOutput by town asks three times, for
    // the town, its layout and the producer. It should therefore be quick, and the reference has
    // to stay valid while callers still hold results from it.
    virtual const Config& Document() = 0;
};

// The place of a town. A TownData converts to it.
struct TownKey {
    // Turned into decimal text for the lookup, since the regions are keyed by strings.
    int RegionID;
    // Only a view: the text belongs to someone else and must outlive the key. Do not store a
    // TownKey made from a temporary string.
    std::string_view LocationID;
};

// Where every rule of the game reads its numbers. It looks them up in the configuration, evaluates formulas at a level,
// and rounds only where a comment says so. It throws if the configuration lacks the number, unless the result is a
// pointer.
class ConfigService {
public:
    // Keeps a reference, so the source must live longer than the service. It is not asked for the
    // document yet.
    explicit ConfigService(IConfigSource& source) : _source(source) {}
    // The method hides the type of the same name inside the class, hence the leading colons. It
    // can be const although Document is not, because the constness of the service does not extend
    // to the object behind its reference.
    const ::Config& Config() const { return _source.Document(); }

    // Producers, by their variant or by their place. A price is that of the step from the given level to the next.
    ProducerConfigType ProducerVariant(TownKey town, ProducerType type) const;
    double ProducerGloryOutput(ProducerConfigType variant, double level) const;
    double ProducerGloryOutput(TownKey town, ProducerType type, double level) const;
    double ProducerMoneyOutput(ProducerConfigType variant, double level) const;
    double ProducerMoneyOutput(TownKey town, ProducerType type, double level) const;
    double ProducerMoneyCost(ProducerConfigType variant, double level) const;  // rounded down
    // Not rounded, so it can differ from the price by variant by a fraction.
    double ProducerMoneyCost(TownKey town, ProducerType type, double level) const;
    double ProducerProductionBonusOfLayout(TownKey town, ProducerType type) const;
    const std::vector<int>& ProducerVisualUpgradeLevel(ProducerType type) const;
    // Returned by value, because a level without requirements yields a fresh empty list that has
    // no place in the document. An empty result means the upgrade is free of conditions.
    ProducerLevelRequirements ProducerLevelRequirementsForUpgrade(ProducerConfigType variant, int levelToReach) const;

    // The root of all town questions: it holds the template directly, but only the type of the
    // layout.
    const RegionTownConfig& TownConfig(TownKey town) const;
    const TemplateConfig& TownTemplate(TownKey town) const;
    double TownTemplateBuildCost(TownKey town) const;  // rounded down
    double TownTemplateBuildTime(TownKey town) const;
    double TownTemplateStartMoney(TownKey town) const;
    double TownTemplateTownHallUnlockLevel(TownKey town) const;
    bool TownTemplateBuildOnStart(TownKey town) const;
    bool TownTemplateBuildingLocked(TownKey town) const;

    // Shared by all towns of the same layout type, so its numbers are not specific to one town.
    const LayoutConfig& TownLayout(TownKey town) const;
    double TownLayoutGloryToLevel(TownKey town, double level) const;
    double TownLayoutGloryToLevel(int regionID, std::string_view locationID, double level) const;  // rounded down
    double TownLayoutMoneyGained(TownKey town, double level) const;
    double TownLayoutDiamondsGained(TownKey town, double level) const;

    // The bonus for one level, or for all levels above `from` up to and including `to`.
    double TownLayoutDiamondsRequired(TownKey town, double level) const;  // rounded down
    double TownLayoutDiamondsRequired(TownKey town, double from, double to) const;
    double TownLayoutMoneyGainedFromBonus(TownKey town, double level) const;
    double TownLayoutMoneyGainedFromBonus(TownKey town, double from, double to) const;
    double TownLayoutExperienceGainedFromBonus(TownKey town, double level) const;
    double TownLayoutExperienceGainedFromBonus(TownKey town, double from, double to) const;
    // The keys of each level are drawn at random, anew at every call.
    double TownLayoutKeysGainedFromBonus(TownKey town, double level, engine::RandomGenerator& random) const;
    // Limited to the layout's maximum for a single bonus, which the version for one level does not
    // apply. Call it once per bonus and keep the result, since asking again gives another outcome.
    double TownLayoutKeysGainedFromBonus(TownKey town, double from, double to, engine::RandomGenerator& random) const;

    double BossTownTimer(BossTownType boss) const;
    // Null if the boss has no reward at exactly this level.
    const RewardConfig* BossTownReward(BossTownType boss, int level) const;
    const OrderedMap<int, RewardConfig>& BossTownRewards(BossTownType boss) const;
    int BossTownUnlockRegionLevel(BossTownType boss) const;
    // Belongs together with the two methods below, which give the reward itself and the distance
    // between the levels that earn it.
    int BossTownInfiniteRewardMinLevel(BossTownType boss) const;
    const RewardConfig& BossTownInfiniteReward(BossTownType boss) const;
    int BossTownInfiniteRewardLevelStep(BossTownType boss) const;
    double BossTownCostsToAddTime() const;
    double BossTownAdditionalTimeInSeconds() const;

    double ManagerUsesCosts(double usesBeyondAllowed) const;
    // Null if the tutorial has no reward.
    const RewardConfig* TutorialsReward(std::string_view tutorial) const;
    int VIPPointsForPackages(std::string_view productId) const;

    double CurrencyDiamondsToBuildSecond() const;
    double CurrencyDiamondsToTimeWarpSeconds() const;
    double CurrencyMaximumDiamondCost() const;
    double CurrencyDiamondsToBuildingMaterial() const;
    double AdsSecondsBetweenAds() const;
    // Says whether AdsSecondsBetweenAds applies; the number is available either way.
    bool AdsUseSecondsBetweenAds() const;
    double AdsPoolSize() const;
    bool AdsUsePoolSize() const;
    bool AdsResetPoolOnStart() const;
    double TownBuildingCurrencyForLevel() const;
    double TownLevelToTradingPower() const;
    double PowerUpTimeWarpTownDuration() const;
    double PowerUpTimeWarpRegionDuration() const;
    double ProductionOfflineTimeProduction() const;
    double ProductionMinimumOfflineDuration() const;
    double ProductionAdBonus() const;
    double ProductionBonusUsePerDay() const;
    double ProductionBonusTime() const;
    double ProductionBonusValue() const;
    double ProductionDefaultValue() const;
    float ProductionTickInSeconds() const;
    int ProductionDiamondCostsForAdBonus() const;
    int ProductionDiamondCostsOfflineEarningsBoost() const;
    const DailyRewards& DailyBonusSmallRevealedRewards() const;
    const DailyRewards& DailyBonusSmallHiddenRewards() const;
    const DailyRewards& DailyBonusMediumRevealedRewards() const;
    const DailyRewards& DailyBonusMediumHiddenRewards() const;
    const DailyRewards& DailyBonusLargeRewards() const;
    float DailyBonusCardLifePeriodInSeconds() const;
    float BuyDailyBonusRewardDiamondCosts() const;
    float MinTimeBetweenSaves() const;
    float MaxTimeBetweenSaves() const;
    const std::vector<std::string>& TutorialIdsAfterWhichToSave() const;
    const std::vector<std::string>& WheelNames() const;
    const std::vector<std::string>& WheelSurnames() const;
    // The leading colons name the type, which the method would otherwise hide within the class.
    const ::WonderConfig& WonderConfig() const;
    float WorkerManagerBonusFactor() const;
    // In hours.
    float WorkerManagerBonusDuration() const;

    float ClashGameTime() const;
    int ClashNumberOfFields() const;
    int ClashAttackerSpawnOffset() const;
    int ClashDefenderSpawnOffset() const;
    float ClashDefenseLinePosition() const;
    float ClashTurnTime() const;
    float CastleHealth() const;
    int ClashStartCards() const;
    int ClashMaxCards() const;
    float ClashCardDrawRate() const;
    int ClashMinCardDrawManacost() const;
    int ClashMaxCardDrawManacost() const;
    int ClashStartManacrystal() const;
    int ClashStartMana() const;
    int ClashMaxMana() const;
    float ClashManaRegenerationRate() const;
    float ClashManaUnlockRate() const;
    float ClashManaRegenerationMalus() const;
    bool ClashManaRegenerationMalusEnabled() const;

    float ClashAITurnTime() const;
    float ClashAIMinUrgency() const;
    int ClashAIMaxAICommandsPerTurn() const;
    float ClashAIZeroCostStrength() const;
    float ClashAIAverageStrengthGrowthPerLevel() const;
    float ClashAIValueOfDirectCounter() const;
    float ClashAIValueOfSemiCounter() const;
    float ClashAIPlayCardWeight() const;
    float ClashAIPlayCardRandomWeight() const;
    float ClashAIPreserveCardWeight() const;
    float ClashAIPreserveCardRandomWeight() const;
    float ClashAIPlayNothingWeight() const;
    float ClashAIPlayNothingRandomWeight() const;
    float ClashAIConserveManaWeight() const;
    float ClashAIConserveManaRandomWeightReduction() const;
    float ClashAIUseResourcesWeight() const;
    float ClashAIAttackWeight() const;
    float ClashAIAttackRandomWeightRange() const;
    float ClashAIDiscardCardWeight() const;
    float ClashAIDiscardCardRandomWeight() const;
    float ClashAIDrawCardWeight() const;
    float ClashAIDrawCardRandomWeight() const;

    const UnitLevelData& GetUnitLevelData(std::string_view unit) const;
    // All values are rounded, halves to the even number.
    UnitCreationData GetUnitCreationData(std::string_view unit, int level) const;
    // Takes the current level, whereas UnitUpgradeCostsExperience takes the level to be reached.
    double UnitUpgradeCostsGold(std::string_view unit, int currentLevel) const;
    // The formula itself, for callers that evaluate it at levels of their own choosing. It stays
    // part of the document.
    const Expression& UnitUpgradeCostsExperienceExpression(UnitQualities quality) const;
    double UnitUpgradeCostsExperience(UnitQualities quality, int targetLevel) const;
    int GetMaxUnitLevel(UnitQualities quality) const;
    int GetUnitUnlockLevel(std::string_view unit) const;
    bool IsUnitUnlockedFromBeginning(std::string_view unit) const;
    double GetUnitUnlockGoldCost(std::string_view unit) const;
    double GetUnitUnlockExpCost(std::string_view unit) const;

    const std::string& GetLeagueNameLocalizeString(int league) const;
    const ClashRiggedFightConfig& GetRiggedFightConfig(RiggedFightType fight) const;
    // The room's own messages if it has a list, otherwise the general ones.
    const std::vector<std::string>& GetMessagesForRoom(std::string_view room) const;
    bool ChatRoomContainsMessage(std::string_view message, std::string_view room) const;

private:
    using PerLevel = double (ConfigService::*)(TownKey, double) const;
    // Works for any method with the PerLevel signature. Rounding done by that method happens
    // before the adding.
    double sum(PerLevel perLevel, TownKey town, double from, double to) const;
    // Includes the producers and their factors, which TownLayout leaves out.
    const TownLayoutConfig& layoutOf(TownKey town) const;
    const ProducerConfig& producerOf(ProducerConfigType variant) const;
    const BossTownConfig& bossOf(BossTownType boss) const;
    const UnitCollectionData& unlockOf(std::string_view unit) const;
    const ClashAIConfigs& ai() const;

    // Not owned. Being a reference, it also rules out assigning one service to another.
    IConfigSource& _source;
};
