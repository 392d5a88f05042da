/*
 * Turns the loaded save into a playable kingdom in two passes. The first walks the region
 * templates down to towns and producers, reuses saved records or creates them, and sets their
 * links and configured values. The second needs the full list of towns, because a road may lead to
 * a town that is set up later than its start. Trade and the kingdom level follow at the end. Towns
 * and roads are appended, so a second run would list them twice.
 */
#include "kingdom_creation.hpp"

#include "foundation/config/config_service.hpp"
#include "foundation/config/town_sections.hpp"
#include "producers.hpp"
#include "towns.hpp"

// Stops the setup with an exception that names the culprit, so that no null template or town is
// linked into the kingdom.
template <class T> static T* needed(T* found, const std::string& name) {
    if (!found) throw std::logic_error("the kingdom's templates name " + name + ", which has no template or region");
    return found;
}

void KingdomCreationService::Create() {
    for (const auto& [name, design] : _regions.Templates) initRegion(name, design);
    for (TownData* town : _kingdom.GetTownDatas()) {
        createRoads(*town);
        _upgrades.Refresh(*town);
        _levels.CheckTownHallUnlocked(*town);
    }
    _trade.Refresh();
    _levels.CalculateKingdomLevel();
}

void KingdomCreationService::initRegion(RegionName name, const RegionTemplate& design) {
    RegionData& region = _kingdom.Regions[int(name)];
    region.RegionID = int(name);
    region.ParentData = &_kingdom;
    region.Template = &design;
    for (const std::string& locationID : design.townLocationIDs) initTown(region, locationID);
}

void KingdomCreationService::initTown(RegionData& region, const std::string& locationID) {
    TownData& town = region.Towns[locationID];
    // A record that was just created has no LocationID yet, so this must be read before the next
    // line sets it. It keeps a loaded town from receiving its start money again.
    const bool isNew = town.LocationID.empty();
    town.LocationID = locationID;
    town.DataParent = &region;
    town.Template = needed(_towns.GetTemplateOfLocation(locationID), locationID);
    _kingdom._towns.push_back(&town);

    const TemplateConfig& spot = _config.TownTemplate(town);
    town.IsEnemyTown = spot.isEnemyTown;
    town.RiggedEnemyFightType = spot.riggedEnemyFightType;
    if (isNew) town.Currencies.Money = spot.startMoney;
    TownBuildData& build = town.TownBuildData;
    if (spot.buildOnStart) build.BuildingStarted = build.ReadyToFinishBuild = build.Built = true;
    // Needs the build flags from above: a built town saved at -1 is raised to 0, while an unbuilt
    // one may stay at -1.
    town.Level = std::clamp(*town.Level, build.Built ? 0 : -1, TownLevelService::MaxSavedLevel);
    town.LevelUpBonusData.LevelOfLastBonus = std::max(*town.LevelUpBonusData.LevelOfLastBonus, 0);
    for (ProducerType type : town.Template->LayoutTemplate.producerTypes) initProducer(town, type);
    // Must follow the producers' setup, since payBack takes a missing template to mean that the
    // town no longer has that producer.
    payBack(town);
}

void KingdomCreationService::initProducer(TownData& town, ProducerType type) {
    ProducerData& producer = town.Producers[type];
    producer.ProducerType = type;
    producer.DataParent = &town;
    producer.Template = needed(_producers.GetTemplateOfLocation(type), engine::NameOf(type));
    producer.ProducerConfigType = _config.ProducerVariant(town, type);
}

// A new balance can make levels cheaper or take a producer out of a town. What the player has paid for more than the
// levels cost today returns to the town.
void KingdomCreationService::payBack(TownData& town) const {
    constexpr double rounding = 1e-9;  // relative error of a sum whose prices are added in another order
    for (auto& [type, producer] : town.Producers) {
        // A producer that has left the town costs 0 here, so its whole MoneySpent is returned.
        const double price = producer.Template ? _upgrades.CostsOf({&producer, 0, producer.OutputLevel}) : 0;
        const double excess = producer.MoneySpent - price;
        // Skips levels that became dearer, differences within rounding, and NaN, for which the
        // comparison is false.
        if (!(excess > producer.MoneySpent * rounding)) continue;
        town.Currencies.Money = SaturatedSum(town.Currencies.Money, excess);
        // Prevents a second refund at the next start. With 500 spent and a price of 400 today, the
        // town gets 100 and MoneySpent becomes 400.
        producer.MoneySpent = price;
    }
}

void KingdomCreationService::createRoads(TownData& town) {
    // Roads go one way, so a road back exists only if the partner's template lists this town too.
    for (const std::string& partner : town.Template->tradePartners)
        _kingdom.TradeNetwork.Roads.push_back({&town, needed(_kingdom.GetTownDataOfLocation(partner), partner)});
}
