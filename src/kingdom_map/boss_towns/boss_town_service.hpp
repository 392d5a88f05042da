#pragma once
#include "boss_town_data.hpp"
#include "engine/core/container.hpp"

class ConfigService;
class KingdomData;
class OfflineTimeService;
class RegionTownsService;
class RewardForwarder;
class RewardService;
class TownData;
class TownService;
struct LoadedScenesData;
struct LoadedScenesDataRepository;
struct RewardConfig;

// Values that a developer can change in order to test boss towns.
struct BossTownCheats {
    std::optional<double> SessionSeconds;  // length of each session that follows a reset; empty: as configured
};

// The rules of the boss towns: sessions start, can be lengthened, pay rewards for levels, and end with a reset of the
// town.
class BossTownService : public engine::Hooks, engine::Subscriber {
public:
    BossTownService(BossTownDataRepository& repository, KingdomData& kingdom, LoadedScenesDataRepository& scenes,
                    const ConfigService& config, const TimeSyncService& clock, TownService& towns,
                    OfflineTimeService& offline, RegionTownsService& regions, RewardService& rewards,
                    RewardForwarder& forwarder, const BossTownCheats& cheats);

    struct BossTown {
        TownData& Town;
        BossTownData& Data;
    };
    const std::vector<BossTown>& BossTowns() const { return _bossTowns; }  // includes towns that are not built yet

    void StartBossTown(BossTownData& boss);
    // Also pays what the player has reached in the session, but not claimed. Does nothing to an ordinary town.
    void ResetBossTown(TownData& town);
    engine::Event<BossTownData&, const RewardConfig&> OnUnclaimedPaid;  // raised by a reset that has paid rewards
    void ResetNextFrame(TownData& town);               // does not reset a town whose session was lengthened meanwhile
    double SecondsLeft(BossTownData& boss) const;      // without a session: the length of the next one
    double ShareOfTimeLeft(BossTownData& boss) const;  // 0 to 1; without a session: 1
    bool HasExpired(BossTownData& boss) const;

    void AddBossTownTime(BossTownData& boss, double secondsToAdd);  // lengthens the running session, or else the next
    void AddBossTownTimeToCurrentTown(double secondsToAdd);

    int CountClaimable(const TownData& town, BossTownData& boss) const;  // the next region counts as well
    // Both return what was paid.
    RewardConfig ClaimBossTownReward(BossTownData& boss, int level);
    RewardConfig ClaimInfiniteBossTownReward(BossTownData& boss, int level);
    int InfiniteRewardLevelStep(const BossTownData& boss) const;  // at least 1
    void UnlockNextSetting(BossTownData& boss);

private:
    void Tick(float) override;
    void completeFromConfig(BossTownData& boss);
    void correctTimeOfReset(BossTownData& boss) const;
    std::vector<const RewardConfig*> unclaimedRewards(const TownData& town, const BossTownData& boss) const;
    bool canUnlockNextSetting(const TownData& town, BossTownData& boss) const;
    RewardConfig grant(BossTownData& boss, const RewardConfig& reward);
    BossTownData& townForHours();

    BossTownDataRepository& _repository;
    const LoadedScenesData& _scenes;
    const ConfigService& _config;
    const TimeSyncService& _clock;
    TownService& _towns;
    OfflineTimeService& _offline;
    RewardService& _rewards;
    const BossTownCheats& _cheats;
    std::vector<BossTown> _bossTowns;
    std::vector<TownData*> _toReset;
};
