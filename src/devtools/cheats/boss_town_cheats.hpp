#pragma once
#include "cheat_list.hpp"

class BossTownService;
class ConfigService;
class TimeSyncService;
struct LoadedScenesData;
struct LoadedScenesDataRepository;

// Cheats for the sessions and rewards of the boss towns.
class BossTownCheatService : public engine::Hooks {
public:
    BossTownCheatService(CheatList& list, BossTownService& bossTowns, LoadedScenesDataRepository& scenes,
                         const ConfigService& config, const TimeSyncService& clock);

    void ResetBossTownTimerOfCurrentTown();  // ends the session at once
    void ResetBossTownRewards();             // resets all boss towns, and locks the regions that they have unlocked
    void UnlockNextSetting();

private:
    BossTownService& _bossTowns;
    const LoadedScenesData& _scenes;
    const ConfigService& _config;
    const TimeSyncService& _clock;
};
