#include "boss_town_watchers.hpp"

#include "boss_town_service.hpp"
#include "economy/kingdom_data.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/config/reward_config.hpp"
#include "foundation/ordered_map.hpp"

void BossTownsWatcher::OnStart() {
    for (const auto& [town, boss] : _bossTownService->BossTowns()) watch(town, boss);
}

void BossTownsStarter::watch(TownData& town, BossTownData& boss) {
    for (const ProducerData* producer : town.GetProducerDatas())
        Keep(producer->OutputLevel.Watch([this, producer, &boss] {
            if (*producer->OutputLevel >= 1 && !boss.Active) _bossTownService->StartBossTown(boss);
        }));
}

void BossTownsCurrentLevelSetter::watch(TownData& town, BossTownData& boss) {
    Keep(town.Level.Watch([&town, &boss] { boss.CurrentBossTownLevel = town.Level; }));
}

void BossTownsHighestLevelSetter::watch(TownData& town, BossTownData& boss) {
    Keep(town.Level.Watch(
        [&town, &boss] { boss.HighestLevelReached = std::max(*boss.HighestLevelReached, *town.Level); }));
}

void BossTownRewardChecker::watch(TownData& town, BossTownData& boss) {
    const auto recount = [this, &town, &boss] { count(town, boss); };
    Keep(town.Level.Subscribe(recount));
    Keep(boss.RewardClaimedOfLevel.Watch(recount));
}

void BossTownRewardChecker::count(const TownData& town, BossTownData& boss) const {
    int waiting = 0;
    for (const auto& [level, reward] : _configService->BossTownRewards(boss.BossTownType()))
        if (level <= *town.Level && !boss.IsRewardOfLevelClaimed(level)) ++waiting;
    boss.RewardsToClaim = waiting;
}

void BossTownsReseter::OnFrame(float) {
    for (const auto& [town, boss] : _bossTownService->BossTowns())
        if (boss.Active) boss.ReadyForReset = _bossTownService->HasExpired(boss);
}
