/*
 * Adds three buttons to the cheat list and carries out their actions on the boss towns. The
 * actions walk over the pairs of town and boss from the boss town service and change the boss,
 * with the clock and the config as sources for the new values.
 */
#include "boss_town_cheats.hpp"

#include "backend/time_sync_service.hpp"
#include "foundation/config/config_service.hpp"
#include "kingdom_map/boss_towns/boss_town_service.hpp"
#include "shell/scenes/scene_data.hpp"

BossTownCheatService::BossTownCheatService(CheatList& list, BossTownService& bossTowns,
                                           LoadedScenesDataRepository& scenes, const ConfigService& config,
                                           const TimeSyncService& clock)
    : _bossTowns(bossTowns), _scenes(scenes.Data()), _config(config), _clock(clock) {
    list.Buttons.push_back({"ResetBossTownTimer", "End boss session", [this] { ResetBossTownTimerOfCurrentTown(); }});
    list.Buttons.push_back({"ResetBossTownRewards", "Reset boss rewards", [this] { ResetBossTownRewards(); }});
    list.Buttons.push_back({"UnlockNextSetting", "Open next region", [this] { UnlockNextSetting(); }});
}

void BossTownCheatService::ResetBossTownTimerOfCurrentTown() {
    // Towns are compared by address. If no town is open, the null pointer matches none of them and
    // nothing changes.
    for (const auto& [town, boss] : _bossTowns.BossTowns())
        if (&town == *_scenes.CurrentTown) boss.TimeOfReset() = _clock.UtcNow();
}

void BossTownCheatService::ResetBossTownRewards() {
    for (const auto& [town, boss] : _bossTowns.BossTowns()) {
        boss.ResetRewardClaimed();
        boss.NextSettingUnlocked() = false;
        boss.CurrentInfinitRewardLevelCondition = _config.BossTownInfiniteRewardMinLevel(boss.BossTownType());
    }
}

void BossTownCheatService::UnlockNextSetting() {
    // Stops at the first boss whose next region is still locked, so one click opens one region,
    // and does nothing when all are open.
    for (const auto& [town, boss] : _bossTowns.BossTowns())
        if (!boss.NextSettingUnlocked()) return _bossTowns.UnlockNextSetting(boss);
}
