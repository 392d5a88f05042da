#include "config_service.hpp"

#include <algorithm>
#include <cmath>

#include "engine/records/ciphers.hpp"
#include "engine/records/hashes.hpp"

ConfigService::ConfigService(IConfigSource& source)
    : _source(source), _keyLuck(engine::Fnv1a(engine::RandomBytes(4))) {}

const ProducerConfig& ConfigService::producerOf(ProducerConfigType variant) const {
    return Config().producerConfigs._configTypeToConfig.at(variant);
}

double ConfigService::ProducerGloryOutput(ProducerConfigType variant, double level) const {
    return producerOf(variant).gloryOutput.Evaluate(level);
}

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

double ConfigService::ProducerMoneyCost(TownKey town, ProducerType type, double level) const {
    return producerOf(ProducerVariant(town, type)).moneyCost.Evaluate(level);
}

double ConfigService::ProducerProductionBonusOfLayout(TownKey town, ProducerType type) const {
    return layoutOf(town).producerProductionFactor.at(type);
}

const std::vector<int>& ConfigService::ProducerVisualUpgradeLevel(ProducerType type) const {
    return Config().producerUpgradeConfigs.producerUpgradeConfigs.at(type).visualUpgradeLevel;
}

ProducerLevelRequirements ConfigService::ProducerLevelRequirementsForUpgrade(ProducerConfigType variant,
                                                                             int levelToReach) const {
    return producerOf(variant)._producerLevelRequirements.ValueOr(levelToReach, {});
}

const RegionTownConfig& ConfigService::TownConfig(TownKey town) const {
    return Config().kingdom.regions.at(std::to_string(town.RegionID)).towns.at(town.LocationID);
}

const TownLayoutConfig& ConfigService::layoutOf(TownKey town) const {
    return Config().townConfigs._configTypeToConfig.at(TownConfig(town).layout);
}

double ConfigService::TownTemplateBuildCost(TownKey town) const { return std::floor(TownTemplate(town).buildCost); }

double ConfigService::TownLayoutGloryToLevel(TownKey town, double level) const {
    return TownLayout(town).gloryToLevel.Evaluate(level);
}

double ConfigService::TownLayoutGloryToLevel(int regionID, std::string_view locationID, double level) const {
    return std::floor(TownLayoutGloryToLevel({regionID, locationID}, level));
}

double ConfigService::TownLayoutMoneyGained(TownKey town, double level) const {
    return TownLayout(town).moneyGained.Evaluate(level);
}

double ConfigService::TownLayoutDiamondsGained(TownKey town, double level) const {
    return TownLayout(town).diamondsGained.Evaluate(level);
}

double ConfigService::sum(PerLevel perLevel, TownKey town, double from, double to) const {
    double total = 0;
    for (int level = ToWhole(from); level < ToWhole(to); ++level) total += (this->*perLevel)(town, level + 1);
    return total;
}

double ConfigService::TownLayoutDiamondsRequired(TownKey town, double level) const {
    return std::floor(TownLayout(town).diamondsRequiredForBonus.Evaluate(level));
}

double ConfigService::TownLayoutDiamondsRequired(TownKey town, double from, double to) const {
    return sum(&ConfigService::TownLayoutDiamondsRequired, town, from, to);
}

double ConfigService::TownLayoutMoneyGainedFromBonus(TownKey town, double level) const {
    return TownLayout(town).moneyGainedFromBonus.Evaluate(level);
}

double ConfigService::TownLayoutMoneyGainedFromBonus(TownKey town, double from, double to) const {
    return sum(&ConfigService::TownLayoutMoneyGainedFromBonus, town, from, to);
}

double ConfigService::TownLayoutExperienceGainedFromBonus(TownKey town, double level) const {
    return TownLayout(town).experienceGainedFromBonus.Evaluate(level);
}

double ConfigService::TownLayoutExperienceGainedFromBonus(TownKey town, double from, double to) const {
    return sum(&ConfigService::TownLayoutExperienceGainedFromBonus, town, from, to);
}

double ConfigService::TownLayoutKeysGainedFromBonus(TownKey town, double) const {
    return TownLayout(town).keyFindChanceFromBonus > _keyLuck.Next() ? 1 : 0;
}

double ConfigService::TownLayoutKeysGainedFromBonus(TownKey town, double from, double to) const {
    const double found = sum(&ConfigService::TownLayoutKeysGainedFromBonus, town, from, to);
    return std::min(found, TownLayout(town).maxKeysGainedInASingleBonus);
}

const BossTownConfig& ConfigService::bossOf(BossTownType boss) const {
    return Config().bossTownConfigs.bossTowns.at(boss);
}

double ConfigService::ManagerUsesCosts(double usesBeyondAllowed) const {
    return Config().managerConfig.managerUseCosts.Evaluate(usesBeyondAllowed);
}

const RewardConfig* ConfigService::TutorialsReward(std::string_view tutorial) const {
    return Config().tutorialsConfig.tutorialRewards.Find(tutorial);
}

int ConfigService::VIPPointsForPackages(std::string_view productId) const {
    return Config().vipConfig.vIPPointsForPackages.at(productId);
}

const UnitLevelData& ConfigService::GetUnitLevelData(std::string_view unit) const {
    return Config().unitLevelDataConfig._unitLevelData.at(unit);
}

UnitCreationData ConfigService::GetUnitCreationData(std::string_view unit, int level) const {
    const UnitLevelData& data = GetUnitLevelData(unit);
    const auto amount = [&](const Expression& formula) { return std::nearbyint(float(formula.Evaluate(level))); };
    const auto count = [&](const Expression& formula) { return ToWhole(amount(formula)); };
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

double ConfigService::UnitUpgradeCostsGold(std::string_view unit, int currentLevel) const {
    return GetUnitLevelData(unit)._upgradeCostsGold.Evaluate(currentLevel + 1.0);
}

const Expression& ConfigService::UnitUpgradeCostsExperienceExpression(UnitQualities quality) const {
    return Config().unitQualityConfigs._unitQualityData.at(quality)._upgradeCostsExperience;
}

double ConfigService::UnitUpgradeCostsExperience(UnitQualities quality, int targetLevel) const {
    return UnitUpgradeCostsExperienceExpression(quality).Evaluate(targetLevel);
}

int ConfigService::GetMaxUnitLevel(UnitQualities quality) const {
    return Config().unitQualityConfigs._unitQualityData.at(quality)._maxUnitLevel;
}

const UnitCollectionData& ConfigService::unlockOf(std::string_view unit) const {
    return Config().unitCollectionDataConfig._unitCollectionData.at(unit);
}

const std::string& ConfigService::GetLeagueNameLocalizeString(int league) const {
    return Config().leagueLocalizeConfig._leagueNames.at(league);
}

const ClashRiggedFightConfig& ConfigService::GetRiggedFightConfig(RiggedFightType fight) const {
    return Config().riggedFightsConfig.RiggedFights.at(fight);
}

const std::vector<std::string>& ConfigService::GetMessagesForRoom(std::string_view room) const {
    const auto* own = Config().chatConfig.overrideMessages.Find(room);
    return own ? *own : Config().chatConfig.messages;
}

bool ConfigService::ChatRoomContainsMessage(std::string_view message, std::string_view room) const {
    return std::ranges::count(GetMessagesForRoom(room), message) > 0;
}
