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

// Builds towns: the player pays the material, the building time passes, and the player taps the finished town.
class RegionTownsService : public engine::Hooks {
public:
    RegionTownsService(KingdomData& kingdom, const ConfigService& config, const TimeSyncService& clock,
                       BuildingMaterialService& material, TownLevelService& levels, MessagingService& messages);

    BuildObstacle CheckBuild(const TownData& town) const;  // the first reason why the town cannot be built
    double BuildCost(const TownData& town) const;
    double MissingMaterial(const TownData& town) const;
    double RemainingBuildSeconds(const TownData& town) const;

    bool StartBuildingTown(TownData& town);
    void FinishBuildingTown(TownData& town);  // does nothing before the building time is over
    void FinishBuildingTownWithDiamonds(TownData& town);

    bool TownBuildingLocked(const TownData& town) const;
    // The services of the boss towns call this when a boss town is mastered, and again at every start.
    void UnlockRegionBehind(BossTownType boss, bool isUnlocked = true);
    bool IsRegionUnlockedBehind(BossTownType boss) const;  // true for a region that has no boss town before it
    ObservableObject UnlockedRegions;

    bool HasTownBuildingSpaceBuiltNeighbors(const TownData& town) const;
    // The text ids of their names.
    std::vector<std::string> CreateListOfUnbuiltBuildingSpaceNeighbors(const TownData& town) const;

    int CurrentNumberOfBuiltTowns() const;
    int CurrentMaxLevelOfTowns() const;
    double TotalMoneyEarned() const;

private:
    void Initialize() override;
    void Tick(float) override;
    engine::TimeSpan buildTime(const TownData& town) const;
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
