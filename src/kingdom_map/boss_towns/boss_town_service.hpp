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

// What a developer may shorten for trying the boss towns out.
struct BossTownCheats {
    std::optional<double> SessionSeconds;  // after a reset
};

// The rules of the boss towns: a session starts, is lengthened, pays for levels, and ends with the town back at zero.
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
    const std::vector<BossTown>& BossTowns() const { return _bossTowns; }  // built or not

    void StartBossTown(BossTownData& boss);
    void ResetBossTown(TownData& town);                // does nothing to an ordinary town
    void ResetNextFrame(TownData& town);               // unless time is bought before
    double SecondsLeft(BossTownData& boss) const;      // without a session: the length of the next one
    double ShareOfTimeLeft(BossTownData& boss) const;  // without a session: 1
    bool HasExpired(BossTownData& boss) const;

    void AddBossTownTime(BossTownData& boss, double secondsToAdd);  // to the running session, or else to the next
    void AddBossTownTimeToCurrentTown(double secondsToAdd);

    const RewardConfig& ClaimBossTownReward(BossTownData& boss, int level);
    const RewardConfig& ClaimInfiniteBossTownReward(BossTownData& boss, int level);
    int InfiniteRewardLevelStep(const BossTownData& boss) const;  // at least 1
    void UnlockNextSetting(BossTownData& boss);

private:
    void Tick(float) override;
    void completeFromConfig(BossTownData& boss);
    void grant(BossTownData& boss, const RewardConfig& reward);
    void receiveHours(double hours);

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
    BossTownData* _granting = nullptr;  // the boss town whose reward is being paid
};
