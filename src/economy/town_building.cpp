#include "town_building.hpp"

#include "backend/time_sync_service.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "towns.hpp"
#include "wallets.hpp"

RegionTownsService::RegionTownsService(KingdomData& kingdom, const ConfigService& config, const TimeSyncService& clock,
                                       BuildingMaterialService& material, TownLevelService& levels,
                                       MessagingService& messages)
    : _kingdom(kingdom),
      _config(config),
      _clock(clock),
      _material(material),
      _levels(levels),
      _messages(messages),
      _stock(kingdom.TownBuildCurrencyAmount.Watch({this, &RegionTownsService::checkMaterial})) {}

BuildObstacle RegionTownsService::CheckBuild(const TownData& town) const {
    const bool isFirstOfRegion = town.LocationID == town.DataParent->Template->FirstTownID;
    if (town.TownBuildData.BuildingStarted) return BuildObstacle::AlreadyStarted;
    if (TownBuildingLocked(town)) return BuildObstacle::Locked;
    if (!isFirstOfRegion && !HasTownBuildingSpaceBuiltNeighbors(town)) return BuildObstacle::NoBuiltNeighbor;
    if (town.IsEnemyTown && !town.EnemyDefeated) return BuildObstacle::Enemy;
    return _material.CanPay(BuildCost(town)) ? BuildObstacle::None : BuildObstacle::Material;
}

double RegionTownsService::BuildCost(const TownData& town) const { return _config.TownTemplateBuildCost(town); }

double RegionTownsService::MissingMaterial(const TownData& town) const {
    return std::max(0.0, BuildCost(town) - _kingdom.TownBuildCurrencyAmount);
}

double RegionTownsService::RemainingBuildSeconds(const TownData& town) const {
    return _clock.SecondsUntil(town.TownBuildData.TimeTownBuildingIsFinished);
}

engine::TimeSpan RegionTownsService::buildTime(const TownData& town) const {
    return engine::TimeSpan::FromSeconds(_config.TownTemplateBuildTime(town));
}

bool RegionTownsService::StartBuildingTown(TownData& town) {
    if (CheckBuild(town) != BuildObstacle::None) return false;
    _material.RequestMaterial(BuildCost(town));
    TownBuildData& build = town.TownBuildData;
    build.TimeTownBuildingIsFinished = _clock.UtcNow() + buildTime(town);
    build.BuildingStarted = true;
    _messages.Broadcast(TownEvents::TownStartedBuilding, town);
    return true;
}

void RegionTownsService::FinishBuildingTown(TownData& town) {
    if (town.TownBuildData.ReadyToFinishBuild && !town.IsBuilt()) _levels.Found(town);
}

void RegionTownsService::FinishBuildingTownWithDiamonds(TownData& town) {
    if (town.IsBuilt()) return;
    town.TownBuildData.TimeTownBuildingIsFinished = _clock.UtcNow();
    town.TownBuildData.BuildingStarted = true;
    makeReady(town);
    FinishBuildingTown(town);
}

void RegionTownsService::Initialize() {
    for (TownData* town : _kingdom.GetTownDatas())
        _clock.Limit(town->TownBuildData.TimeTownBuildingIsFinished, buildTime(*town));
}

void RegionTownsService::Tick(float) {
    for (TownData* town : _kingdom.GetTownDatas()) {
        const TownBuildData& build = town->TownBuildData;
        if (build.BuildingStarted && !build.ReadyToFinishBuild && RemainingBuildSeconds(*town) == 0) makeReady(*town);
    }
}

void RegionTownsService::makeReady(TownData& town) {
    if (town.TownBuildData.ReadyToFinishBuild) return;
    town.TownBuildData.ReadyToFinishBuild = true;
    _messages.Broadcast(TownEvents::TownFinishedBuilding, town);
}

void RegionTownsService::checkMaterial() {
    for (TownData* town : _kingdom.GetTownDatas())
        town->TownBuildData.EnoughCurrencyToBuild = _material.CanPay(BuildCost(*town));
}

bool RegionTownsService::TownBuildingLocked(const TownData& town) const {
    const BossTownType boss = town.DataParent->Template->BossTownOfPreviousRegion;
    return _config.TownTemplateBuildingLocked(town) || !IsRegionUnlockedBehind(boss);
}

void RegionTownsService::UnlockRegionBehind(BossTownType boss, bool isUnlocked) {
    if (IsRegionUnlockedBehind(boss) == isUnlocked) return;
    if (isUnlocked) _masteredBosses.insert(boss);
    else _masteredBosses.erase(boss);
    UnlockedRegions.Announce();
}

bool RegionTownsService::IsRegionUnlockedBehind(BossTownType boss) const {
    return boss == BossTownType::Unset || _masteredBosses.contains(boss);
}

bool RegionTownsService::HasTownBuildingSpaceBuiltNeighbors(const TownData& town) const {
    return std::ranges::any_of(_kingdom.TradeNetwork.GetOutputRoads(town.LocationID), &TownData::IsBuilt,
                               &TradeRoadData::EndTown);
}

std::vector<std::string> RegionTownsService::CreateListOfUnbuiltBuildingSpaceNeighbors(const TownData& town) const {
    std::vector<std::string> names;
    for (const TradeRoadData* road : _kingdom.TradeNetwork.GetOutputRoads(town.LocationID))
        if (!road->EndTown->IsBuilt()) names.push_back(road->EndTown->Template->NameLocalisationKey);
    return names;
}

int RegionTownsService::CurrentNumberOfBuiltTowns() const {
    return int(std::ranges::count_if(_kingdom.GetTownDatas(), &TownData::IsBuilt));
}

int RegionTownsService::CurrentMaxLevelOfTowns() const {
    int level = 0;
    for (const TownData* town : _kingdom.GetTownDatas()) level = std::max(level, *town->Level);
    return level;
}

double RegionTownsService::TotalMoneyEarned() const {
    CurrencyAmounts total;
    for (const TownData* town : _kingdom.GetTownDatas()) total += town->TotalEarnedCurrencies;
    return total.Money;
}
