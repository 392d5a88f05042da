/*
 * Answers each question by walking from the configuration root to one entry and, where that entry
 * is a formula, evaluating it at a level. Small private lookups such as layoutOf, producerOf and
 * bossOf hold the shared part of a path, so a change of structure is made in one place. Overloads
 * that take a town and a producer type first turn the pair into a variant through the town's
 * layout. Overloads that take a range add up the results of the single-level ones. Nothing is kept
 * between calls; only the key draws change anything, namely the random generator the caller passes
 * in.
 */
#include "config_service.hpp"

#include "config.hpp"
#include "unit_creation_data.hpp"

#include <algorithm>
#include <cmath>

#include "engine/core/random.hpp"

// Every producer formula is reached through here. The entry belongs to the variant and not to a
// town, so all towns whose layouts name the same variant share its formulas. A variant without an
// entry makes at throw.
const ProducerConfig& ConfigService::producerOf(ProducerConfigType variant) const {
    return Config().producerConfigs._configTypeToConfig.at(variant);
}

// The level is a double and goes into the formula as it is, so a fractional level is not cut to a
// whole one first. The result keeps its fraction too.
double ConfigService::ProducerGloryOutput(ProducerConfigType variant, double level) const {
    return producerOf(variant).gloryOutput.Evaluate(level);
}

// Resolves the variant from the town's layout and passes on to the overload above, so both ways of
// asking give the same number.
double ConfigService::ProducerGloryOutput(TownKey town, ProducerType type, double level) const {
    return ProducerGloryOutput(ProducerVariant(town, type), level);
}

double ConfigService::ProducerMoneyOutput(ProducerConfigType variant, double level) const {
    return producerOf(variant).moneyOutput.Evaluate(level);
}

double ConfigService::ProducerMoneyOutput(TownKey town, ProducerType type, double level) const {
    return ProducerMoneyOutput(ProducerVariant(town, type), level);
}

double ConfigService::ProducerMoneyCost(ProducerConfigType variant, double level) const {
    return std::floor(producerOf(variant).moneyCost.Evaluate(level));
}

// Evaluates the formula directly instead of calling the variant overload, so the fraction stays. A
// formula result of 149.9 is 149.9 here and 149 there, and the two must not be mixed when a price
// is shown and then charged.
double ConfigService::ProducerMoneyCost(TownKey town, ProducerType type, double level) const {
    return producerOf(ProducerVariant(town, type)).moneyCost.Evaluate(level);
}

// The factor belongs to the layout and is not part of ProducerGloryOutput or ProducerMoneyOutput.
// A caller who wants the output with the bonus has to multiply it in.
double ConfigService::ProducerProductionBonusOfLayout(TownKey town, ProducerType type) const {
    return layoutOf(town).producerProductionFactor.at(type);
}

// Looked up by type and not by variant, so all variants of one type share the same list.
const std::vector<int>& ConfigService::ProducerVisualUpgradeLevel(ProducerType type) const {
    return Config().producerUpgradeConfigs.producerUpgradeConfigs.at(type).visualUpgradeLevel;
}

// A level without an entry is normal and means no requirements: the fallback is an empty list, not
// an exception. An unknown variant still throws in producerOf.
ProducerLevelRequirements ConfigService::ProducerLevelRequirementsForUpgrade(ProducerConfigType variant,
                                                                             int levelToReach) const {
    return producerOf(variant)._producerLevelRequirements.ValueOr(levelToReach, {});
}

// The configuration keys regions by text, so region 3 is looked up as "3". The town is then
// searched only within that region, which means a LocationID has to be unique per region and not
// over the whole game.
const RegionTownConfig& ConfigService::TownConfig(TownKey town) const {
    return Config().kingdom.regions.at(std::to_string(town.RegionID)).towns.at(town.LocationID);
}

// Takes two steps: the town's entry names a layout type, and that type leads to the layout entry.
// Towns with the same layout type therefore share one entry, and a change to it reaches all of
// them.
const TownLayoutConfig& ConfigService::layoutOf(TownKey town) const {
    return Config().townConfigs._configTypeToConfig.at(TownConfig(town).layout);
}

double ConfigService::TownTemplateBuildCost(TownKey town) const { return std::floor(TownTemplate(town).buildCost); }

// Keeps the fraction, unlike the overload that takes the region and location apart.
double ConfigService::TownLayoutGloryToLevel(TownKey town, double level) const {
    return TownLayout(town).gloryToLevel.Evaluate(level);
}

// The braces build a TownKey, which selects the overload above; its result is then rounded down.
// If the formula gives 250.8, this returns 250 and the other 250.8.
double ConfigService::TownLayoutGloryToLevel(int regionID, std::string_view locationID, double level) const {
    return std::floor(TownLayoutGloryToLevel({regionID, locationID}, level));
}

double ConfigService::TownLayoutMoneyGained(TownKey town, double level) const {
    return TownLayout(town).moneyGained.Evaluate(level);
}

// Diamonds gained keep their fraction, while diamonds required are rounded down below.
double ConfigService::TownLayoutDiamondsGained(TownKey town, double level) const {
    return TownLayout(town).diamondsGained.Evaluate(level);
}

// Adds up a per-level method over the levels above `from` up to `to`. The method comes in as a
// member pointer, so one loop serves the diamond, money and experience bonuses. If `to` is not
// above `from`, the loop does not run and the result is 0.
double ConfigService::sum(PerLevel perLevel, TownKey town, double from, double to) const {
    double total = 0;
    // The counter is the level already reached, and level + 1 is the one being paid for. From 3 to
    // 5 it runs over 3 and 4 and adds the values of levels 4 and 5; level 3 itself is left out.
    for (int level = ToWhole(from); level < ToWhole(to); ++level) total += (this->*perLevel)(town, level + 1);
    return total;
}

double ConfigService::TownLayoutDiamondsRequired(TownKey town, double level) const {
    return std::floor(TownLayout(town).diamondsRequiredForBonus.Evaluate(level));
}

// The name has two overloads; the parameter type PerLevel picks the single-level one. A changed
// signature there would stop this from compiling.
double ConfigService::TownLayoutDiamondsRequired(TownKey town, double from, double to) const {
    return sum(&ConfigService::TownLayoutDiamondsRequired, town, from, to);
}

// Not rounded, so in a range the fractions of the levels add up: two levels at 1.5 give 3.
double ConfigService::TownLayoutMoneyGainedFromBonus(TownKey town, double level) const {
    return TownLayout(town).moneyGainedFromBonus.Evaluate(level);
}

double ConfigService::TownLayoutMoneyGainedFromBonus(TownKey town, double from, double to) const {
    return sum(&ConfigService::TownLayoutMoneyGainedFromBonus, town, from, to);
}

// Keeps its fraction like the money bonus, so a caller that needs whole points has to round the
// total itself.
double ConfigService::TownLayoutExperienceGainedFromBonus(TownKey town, double level) const {
    return TownLayout(town).experienceGainedFromBonus.Evaluate(level);
}

double ConfigService::TownLayoutExperienceGainedFromBonus(TownKey town, double from, double to) const {
    return sum(&ConfigService::TownLayoutExperienceGainedFromBonus, town, from, to);
}

// Finds one key or none. The level has no name because the chance is the same at every level. Each
// call takes one number from the generator, and the comparison is strict: a draw equal to the
// chance finds nothing. The cap on keys is not applied here.
double ConfigService::TownLayoutKeysGainedFromBonus(TownKey town, double, engine::RandomGenerator& random) const {
    return TownLayout(town).keyFindChanceFromBonus > random.Next() ? 1 : 0;
}

// Cannot go through sum, since the generator does not fit the PerLevel signature; the loop covers
// the same levels.
double ConfigService::TownLayoutKeysGainedFromBonus(TownKey town, double from, double to,
                                                    engine::RandomGenerator& random) const {
    double found = 0;
    // Draws for every level, even when the cap is already reached, so the generator moves on by
    // the number of levels whatever is found.
    for (int level = ToWhole(from); level < ToWhole(to); ++level)
        found += TownLayoutKeysGainedFromBonus(town, level + 1, random);
    // The cap covers the whole range and not each level: four finds with a maximum of 2 give 2.
    // Splitting a range into two calls would apply the cap to each part separately.
    return std::min(found, TownLayout(town).maxKeysGainedInASingleBonus);
}

const BossTownConfig& ConfigService::bossOf(BossTownType boss) const {
    return Config().bossTownConfigs.bossTowns.at(boss);
}

// The argument goes into the formula unchanged, so the caller must already have taken off the
// allowed uses: 7 uses with 5 allowed means passing 2.
double ConfigService::ManagerUsesCosts(double usesBeyondAllowed) const {
    return Config().managerConfig.managerUseCosts.Evaluate(usesBeyondAllowed);
}

// Uses Find instead of at, so a tutorial without a reward yields null and callers have to test for
// it.
const RewardConfig* ConfigService::TutorialsReward(std::string_view tutorial) const {
    return Config().tutorialsConfig.tutorialRewards.Find(tutorial);
}

// A product without an entry throws rather than counting as 0 points.
int ConfigService::VIPPointsForPackages(std::string_view productId) const {
    return Config().vipConfig.vIPPointsForPackages.at(productId);
}

const UnitLevelData& ConfigService::GetUnitLevelData(std::string_view unit) const {
    return Config().unitLevelDataConfig._unitLevelData.at(unit);
}

// Turns the unit's formulas into plain numbers for one level, so that the result no longer depends
// on the level formulas. The designated initializers must stay in the order in which
// UnitCreationData declares its members, or the code does not compile.
UnitCreationData ConfigService::GetUnitCreationData(std::string_view unit, int level) const {
    const UnitLevelData& data = GetUnitLevelData(unit);
    // Narrows to float before rounding, and this can decide the result: 2.5000000001 becomes
    // exactly 2.5 as a float and rounds to 2, whereas the double would round to 3. In the default
    // rounding mode halves go to the even number, so 3.5 gives 4.
    const auto amount = [&](const Expression& formula) { return std::nearbyint(float(formula.Evaluate(level))); };
    // Rounds first and converts afterwards, so the whole-number fields follow the same rule as the
    // others: 2.7 becomes 3.
    const auto count = [&](const Expression& formula) { return ToWhole(amount(formula)); };
    // The flag chooses the drain damage as a whole: either the unit's own settings or the clash
    // default, never a mixture of both.
    const bool drainsItsOwnWay = data._drainDamage._overrideForUnit;
    return {.Level = level,
            .Manacost = count(data._manaCost),
            .MaxHitpoints = amount(data._maxHitpoints),
            .Movement = count(data._movement),
            .UnitDamage = amount(data._unitDamage),
            .CastleDamage = amount(data._castleDamage),
            .AttackCooldown = count(data._attackCooldown),
            .Reach = count(data._reach),
            .AreaOfEffect = count(data._areaOfEffect),
            .MovementType = data._movementType,
            .AttackTypes = data._attackTypes,
            .DrainDamage = drainsItsOwnWay ? data._drainDamage : Config().clashConfigs._defaultDrainDamage};
}

// Takes the level the unit has now and evaluates the formula at the next one: for a unit at level
// 4 the price is the formula at 5.
double ConfigService::UnitUpgradeCostsGold(std::string_view unit, int currentLevel) const {
    return GetUnitLevelData(unit)._upgradeCostsGold.Evaluate(currentLevel + 1.0);
}

// Depends on the quality alone, so all units of one quality share the same experience formula,
// while the gold formula belongs to the single unit.
const Expression& ConfigService::UnitUpgradeCostsExperienceExpression(UnitQualities quality) const {
    return Config().unitQualityConfigs._unitQualityData.at(quality)._upgradeCostsExperience;
}

// Takes the level to be reached and adds nothing. For the step from 4 to 5 pass 5 here, but 4 to
// UnitUpgradeCostsGold.
double ConfigService::UnitUpgradeCostsExperience(UnitQualities quality, int targetLevel) const {
    return UnitUpgradeCostsExperienceExpression(quality).Evaluate(targetLevel);
}

// The limit is only reported. The cost and creation methods do not check it, so a level above it
// is evaluated like any other.
int ConfigService::GetMaxUnitLevel(UnitQualities quality) const {
    return Config().unitQualityConfigs._unitQualityData.at(quality)._maxUnitLevel;
}

// The unlock data sits in a table of its own, apart from GetUnitLevelData, so a unit needs an
// entry in both for all its questions to be answered.
const UnitCollectionData& ConfigService::unlockOf(std::string_view unit) const {
    return Config().unitCollectionDataConfig._unitCollectionData.at(unit);
}

const std::string& ConfigService::GetLeagueNameLocalizeString(int league) const {
    return Config().leagueLocalizeConfig._leagueNames.at(league);
}

const ClashRiggedFightConfig& ConfigService::GetRiggedFightConfig(RiggedFightType fight) const {
    return Config().riggedFightsConfig.RiggedFights.at(fight);
}

// A room's own list replaces the general messages and is not added to them. An own list that is
// empty still counts, since the test is for its presence: such a room has no messages.
const std::vector<std::string>& ConfigService::GetMessagesForRoom(std::string_view room) const {
    const auto* own = Config().chatConfig.overrideMessages.Find(room);
    return own ? *own : Config().chatConfig.messages;
}

// Compares whole texts exactly, including case. A general message is not found in a room that has
// its own list without it.
bool ConfigService::ChatRoomContainsMessage(std::string_view message, std::string_view room) const {
    return std::ranges::count(GetMessagesForRoom(room), message) > 0;
}

// The link between a town and its producers: the same type can stand for different variants in
// towns of different layouts. A type that the layout lacks throws.
ProducerConfigType ConfigService::ProducerVariant(TownKey town, ProducerType type) const {
    return layoutOf(town).producers.at(type);
}
const TemplateConfig& ConfigService::TownTemplate(TownKey town) const { return TownConfig(town).template_; }
double ConfigService::TownTemplateBuildTime(TownKey town) const { return TownTemplate(town).buildTime; }
double ConfigService::TownTemplateStartMoney(TownKey town) const { return TownTemplate(town).startMoney; }
double ConfigService::TownTemplateTownHallUnlockLevel(TownKey town) const {
    return TownTemplate(town).townHallUnlockLevel;
}
bool ConfigService::TownTemplateBuildOnStart(TownKey town) const { return TownTemplate(town).buildOnStart; }
bool ConfigService::TownTemplateBuildingLocked(TownKey town) const { return TownTemplate(town).buildingUnlocked; }
// Gives only the inner part with the level formulas. The producers and their factors lie beside it
// in the entry that layoutOf returns.
const LayoutConfig& ConfigService::TownLayout(TownKey town) const { return layoutOf(town).layout; }
double ConfigService::BossTownTimer(BossTownType boss) const { return bossOf(boss).timeTillResetInSecond; }
// Needs an entry for exactly this level. With rewards at 5 and 10, asking for 7 gives null and not
// the reward of 5.
const RewardConfig* ConfigService::BossTownReward(BossTownType boss, int level) const {
    return bossOf(boss).rewards.Find(level);
}
const OrderedMap<int, RewardConfig>& ConfigService::BossTownRewards(BossTownType boss) const {
    return bossOf(boss).rewards;
}
int ConfigService::BossTownUnlockRegionLevel(BossTownType boss) const { return bossOf(boss).levelToUnlockNextSetting; }
// The starting level, the reward and the step of the continuing reward are handed out one by one;
// working out which levels earn it is up to the caller.
int ConfigService::BossTownInfiniteRewardMinLevel(BossTownType boss) const {
    return bossOf(boss).minLevelContiniousReward;
}
const RewardConfig& ConfigService::BossTownInfiniteReward(BossTownType boss) const {
    return bossOf(boss).continiousReward;
}
int ConfigService::BossTownInfiniteRewardLevelStep(BossTownType boss) const {
    return bossOf(boss).continiousRewardLevelStep;
}
// Stored beside the boss table and not in it, so the price and the added time are the same for all
// bosses.
double ConfigService::BossTownCostsToAddTime() const { return Config().bossTownConfigs.costsToAddTime; }
double ConfigService::BossTownAdditionalTimeInSeconds() const {
    return Config().bossTownConfigs.additionalTimeInSeconds;
}
double ConfigService::CurrencyDiamondsToBuildSecond() const { return Config().currency.diamondsToBuildSecond; }
double ConfigService::CurrencyDiamondsToTimeWarpSeconds() const { return Config().currency.diamondsToTimewarpSeconds; }
double ConfigService::CurrencyMaximumDiamondCost() const { return Config().currency.maximumDiamondCost; }
double ConfigService::CurrencyDiamondsToBuildingMaterial() const {
    return Config().currency.diamondsToBuildingMaterial;
}
// Returns the number whether or not the rule is in force; AdsUseSecondsBetweenAds tells that. The
// pool size and its switch work the same way.
double ConfigService::AdsSecondsBetweenAds() const { return Config().ads.secondsBetweenAds; }
bool ConfigService::AdsUseSecondsBetweenAds() const { return Config().ads.useSecondsBetweenAds; }
double ConfigService::AdsPoolSize() const { return Config().ads.poolSize; }
bool ConfigService::AdsUsePoolSize() const { return Config().ads.usePoolSize; }
bool ConfigService::AdsResetPoolOnStart() const { return Config().ads.resetPoolOnStart; }
double ConfigService::TownBuildingCurrencyForLevel() const {
    return Config().globalTownConfig.buildingCurrencyForLevel;
}
double ConfigService::TownLevelToTradingPower() const { return Config().globalTownConfig.levelToTradingPower; }
double ConfigService::PowerUpTimeWarpTownDuration() const { return Config().powerUps.timeWarps.townTimewarpDuration; }
double ConfigService::PowerUpTimeWarpRegionDuration() const {
    return Config().powerUps.timeWarps.regionTimewarpDuration;
}
double ConfigService::ProductionOfflineTimeProduction() const { return Config().production.offlineTimeProduction; }
double ConfigService::ProductionMinimumOfflineDuration() const { return Config().production.minimumOfflineDuration; }
double ConfigService::ProductionAdBonus() const { return Config().production.adBonus; }
double ConfigService::ProductionBonusUsePerDay() const { return Config().production.bonusUsePerDay; }
double ConfigService::ProductionBonusTime() const { return Config().production.bonusTime; }
double ConfigService::ProductionBonusValue() const { return Config().production.bonusValue; }
double ConfigService::ProductionDefaultValue() const { return Config().production.defaultValue; }
float ConfigService::ProductionTickInSeconds() const { return Config().production.secondsPerTick; }
int ConfigService::ProductionDiamondCostsForAdBonus() const { return Config().production.diamondCostsForAdBonus; }
int ConfigService::ProductionDiamondCostsOfflineEarningsBoost() const {
    return Config().production.diamondCostsOfflineEarningsBoost;
}
const DailyRewards& ConfigService::DailyBonusSmallRevealedRewards() const {
    return Config().dailyBonusConfig.smallRevealedRewards;
}
const DailyRewards& ConfigService::DailyBonusSmallHiddenRewards() const {
    return Config().dailyBonusConfig.smallHiddenRewards;
}
const DailyRewards& ConfigService::DailyBonusMediumRevealedRewards() const {
    return Config().dailyBonusConfig.mediumRevealedRewards;
}
const DailyRewards& ConfigService::DailyBonusMediumHiddenRewards() const {
    return Config().dailyBonusConfig.mediumHiddenRewards;
}
const DailyRewards& ConfigService::DailyBonusLargeRewards() const { return Config().dailyBonusConfig.largeRewards; }
float ConfigService::DailyBonusCardLifePeriodInSeconds() const {
    return Config().dailyBonusConfig.cardLifePeriodInSeconds;
}
float ConfigService::BuyDailyBonusRewardDiamondCosts() const {
    return Config().dailyBonusConfig.buyDailyBonusRewardDiamondCosts;
}
float ConfigService::MinTimeBetweenSaves() const { return Config().silentSaveConfig.minTimeBetweenSaves; }
float ConfigService::MaxTimeBetweenSaves() const { return Config().silentSaveConfig.maxTimeBetweenSaves; }
const std::vector<std::string>& ConfigService::TutorialIdsAfterWhichToSave() const {
    return Config().silentSaveConfig.tutorialIdsAfterWhichToSave;
}
const std::vector<std::string>& ConfigService::WheelNames() const { return Config().wheelConfig.names; }
const std::vector<std::string>& ConfigService::WheelSurnames() const { return Config().wheelConfig.surnames; }
const ::WonderConfig& ConfigService::WonderConfig() const { return Config().wonderConfig; }
float ConfigService::WorkerManagerBonusFactor() const { return Config().workerManagerConfig._bonusFactor; }
// In hours, without conversion, while values such as DailyBonusCardLifePeriodInSeconds are in
// seconds.
float ConfigService::WorkerManagerBonusDuration() const { return Config().workerManagerConfig._bonusDurationInHours; }
float ConfigService::ClashGameTime() const { return Config().clashConfigs._gameTime; }
int ConfigService::ClashNumberOfFields() const { return Config().clashConfigs._numberOfFields; }
int ConfigService::ClashAttackerSpawnOffset() const { return Config().clashConfigs._attackerSpwanOffset; }
int ConfigService::ClashDefenderSpawnOffset() const { return Config().clashConfigs._defenderSpwanOffset; }
float ConfigService::ClashDefenseLinePosition() const { return Config().clashConfigs._defenseLinePosition; }
float ConfigService::ClashTurnTime() const { return Config().clashConfigs._turnTime; }
float ConfigService::CastleHealth() const { return Config().clashConfigs._castleHealth; }
int ConfigService::ClashStartCards() const { return Config().clashCardHandConfigs._startCards; }
int ConfigService::ClashMaxCards() const { return Config().clashCardHandConfigs._maxCards; }
float ConfigService::ClashCardDrawRate() const { return Config().clashCardHandConfigs._cardDrawRate; }
int ConfigService::ClashMinCardDrawManacost() const { return Config().clashCardHandConfigs._minCardDrawManacost; }
int ConfigService::ClashMaxCardDrawManacost() const { return Config().clashCardHandConfigs._maxCardDrawManacost; }
int ConfigService::ClashStartManacrystal() const { return Config().clashManaConfigs._startManacrystal; }
int ConfigService::ClashStartMana() const { return Config().clashManaConfigs._startMana; }
int ConfigService::ClashMaxMana() const { return Config().clashManaConfigs._maxMana; }
float ConfigService::ClashManaRegenerationRate() const { return Config().clashManaConfigs._manaRegenerationRate; }
float ConfigService::ClashManaUnlockRate() const { return Config().clashManaConfigs._manaUnlockRate; }
// Given even when the malus is disabled, so check ClashManaRegenerationMalusEnabled before
// applying it.
float ConfigService::ClashManaRegenerationMalus() const { return Config().clashManaConfigs._manaRegenerationMalus; }
bool ConfigService::ClashManaRegenerationMalusEnabled() const {
    return Config().clashManaConfigs._enableManaRegenerationMalus;
}
float ConfigService::ClashAITurnTime() const { return ai().Turntime; }
float ConfigService::ClashAIMinUrgency() const { return ai().MinUrgency; }
int ConfigService::ClashAIMaxAICommandsPerTurn() const { return ai().MaxAICommandsPerTurn; }
float ConfigService::ClashAIZeroCostStrength() const { return ai().ZeroCostStrength; }
float ConfigService::ClashAIAverageStrengthGrowthPerLevel() const { return ai().AverageStrengthGrowthPerLevel; }
float ConfigService::ClashAIValueOfDirectCounter() const { return ai().ValueOfDirectCounter; }
float ConfigService::ClashAIValueOfSemiCounter() const { return ai().ValueOfSemiCounter; }
// Weights and their random ranges are returned as configured. No random number is drawn here; that
// is left to the caller.
float ConfigService::ClashAIPlayCardWeight() const { return ai().ClashAIPlayCardUtilityConfig_.Weight; }
float ConfigService::ClashAIPlayCardRandomWeight() const {
    return ai().ClashAIPlayCardUtilityConfig_.RandomWeightRange;
}
float ConfigService::ClashAIPreserveCardWeight() const { return ai().PreserveCardUtilityConfig.Weight; }
float ConfigService::ClashAIPreserveCardRandomWeight() const { return ai().PreserveCardUtilityConfig.WeightRange; }
float ConfigService::ClashAIPlayNothingWeight() const { return ai().ClashAIPlayNothingUtilityConfig_.Weight; }
float ConfigService::ClashAIPlayNothingRandomWeight() const {
    return ai().ClashAIPlayNothingUtilityConfig_.WeightRange;
}
float ConfigService::ClashAIConserveManaWeight() const { return ai().ConserveManaUtilityConfig.Weight; }
// Comes with the sign it has in the configuration; nothing is negated to make it a reduction.
float ConfigService::ClashAIConserveManaRandomWeightReduction() const {
    return ai().ConserveManaUtilityConfig.WeightRange;
}
float ConfigService::ClashAIUseResourcesWeight() const { return ai().UseManaUtilityConfig.Weight; }
float ConfigService::ClashAIAttackWeight() const { return ai().AttackUtilityConfig.Weight; }
float ConfigService::ClashAIAttackRandomWeightRange() const { return ai().AttackUtilityConfig.WeightRange; }
float ConfigService::ClashAIDiscardCardWeight() const { return ai().DiscardCardUtilityConfig.Weight; }
float ConfigService::ClashAIDiscardCardRandomWeight() const { return ai().DiscardCardUtilityConfig.WeightRange; }
float ConfigService::ClashAIDrawCardWeight() const { return ai().DrawCardUtilityConfig.Weight; }
float ConfigService::ClashAIDrawCardRandomWeight() const { return ai().DrawCardUtilityConfig.WeightRange; }
// Level and costs are returned even for a unit that IsUnitUnlockedFromBeginning reports as
// unlocked, so a caller should ask that first.
int ConfigService::GetUnitUnlockLevel(std::string_view unit) const { return unlockOf(unit)._unlocklevel; }
bool ConfigService::IsUnitUnlockedFromBeginning(std::string_view unit) const { return unlockOf(unit)._unlocked; }
double ConfigService::GetUnitUnlockGoldCost(std::string_view unit) const { return unlockOf(unit)._unlockCostGold; }
double ConfigService::GetUnitUnlockExpCost(std::string_view unit) const { return unlockOf(unit)._unlockCostExp; }
// Fetched anew at each call like the rest, so the AI getters follow the source if it hands out
// another document.
const ClashAIConfigs& ConfigService::ai() const { return Config().clashAIConfigs; }
