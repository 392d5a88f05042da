#include "boss_town_watchers.hpp"

#include "boss_town_service.hpp"
#include "economy/kingdom_data.hpp"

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
    const auto count = [this, &town, &boss] { boss.RewardsToClaim = _bossTownService->CountClaimable(town, boss); };
    Keep(town.Level.Subscribe(count));
    Keep(boss.RewardClaimedOfLevel.Subscribe(count));
    Keep(boss.CurrentInfinitRewardLevelCondition.Subscribe(count));
    Keep(boss.NextSettingUnlocked().Watch(count));
}

void BossTownsReseter::OnFrame(float) {
    for (const auto& [town, boss] : _bossTownService->BossTowns())
        if (boss.Active) boss.ReadyForReset = _bossTownService->HasExpired(boss);
}
