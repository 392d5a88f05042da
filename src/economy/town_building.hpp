#pragma once
#include <set>

#include "engine/core/container.hpp"
#include "kingdom_data.hpp"

class BuildingMaterialService;
class ConfigService;
class MessagingService;
class TimeSyncService;
class TownLevelService;

enum class BuildObstacle { None, AlreadyStarted, Locked, NoBuiltNeighbor, Enemy, Material };

// Builds towns on the spots of the map: material first, then time, then the player's tap.
class RegionTownsService : public engine::Hooks {
public:
    RegionTownsService(KingdomData& kingdom, const ConfigService& config, const TimeSyncService& clock,
                       BuildingMaterialService& material, TownLevelService& levels, MessagingService& messages);

    BuildObstacle CheckBuild(const TownData& town) const;  // the first that stands in the way
    double BuildCost(const TownData& town) const;
    double MissingMaterial(const TownData& town) const;
    double RemainingBuildSeconds(const TownData& town) const;

    bool StartBuildingTown(TownData& town);
    void FinishBuildingTown(TownData& town);  // once it is ready
    void FinishBuildingTownWithDiamonds(TownData& town);

    bool TownBuildingLocked(const TownData& town) const;
    // The boss towns remember that they were mastered, and say so at every start.
    void UnlockRegionBehind(BossTownType boss, bool isUnlocked = true);
    bool IsRegionUnlockedBehind(BossTownType boss) const;  // without a boss town before it, a region always is
    ObservableObject UnlockedRegions;

    bool HasTownBuildingSpaceBuiltNeighbors(const TownData& town) const;
    std::vector<std::string> CreateListOfUnbuiltBuildingSpaceNeighbors(const TownData& town) const;  // their name keys

    int CurrentNumberOfBuiltTowns() const;
    int CurrentMaxLevelOfTowns() const;
    double TotalMoneyEarned() const;

private:
    void Tick(float) override;
    void checkMaterial();
    void makeReady(TownData& town);

    KingdomData& _kingdom;
    const ConfigService& _config;
    const TimeSyncService& _clock;
    BuildingMaterialService& _material;
    TownLevelService& _levels;
    MessagingService& _messages;
    std::set<BossTownType> _masteredBosses;
    engine::Subscription _stock;
};
