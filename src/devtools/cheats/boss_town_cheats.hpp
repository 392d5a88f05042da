#pragma once
#include "cheat_list.hpp"

class BossTownService;
class ConfigService;
class TimeSyncService;
struct LoadedScenesData;
struct LoadedScenesDataRepository;

// The cheats for the sessions and rewards of the boss towns.
class BossTownCheatService : public engine::Hooks {
public:
    BossTownCheatService(CheatList& list, BossTownService& bossTowns, LoadedScenesDataRepository& scenes,
                         const ConfigService& config, const TimeSyncService& clock);

    void ResetBossTownTimerOfCurrentTown();  // its session ends now
    void ResetBossTownRewards();             // of all of them, with their regions
    void UnlockNextSetting();

private:
    BossTownService& _bossTowns;
    const LoadedScenesData& _scenes;
    const ConfigService& _config;
    const TimeSyncService& _clock;
};
