#pragma once
#include "cheat_list.hpp"

namespace engine {
class World;
}
class BluePrintDropService;
class BluePrintService;
class BlockableService;
class BuildingMaterialService;
class ConfigService;
class HardCurrencyService;
class ProducerUpgradeService;
class SoftCurrencyService;
class TimeWarpService;
class TutorialService;
struct LoadedScenesData;
struct LoadedScenesDataRepository;

// Cheats for towns, currencies, blueprints and tutorials. Those for towns and regions do nothing if none is open.
class CheatService : public engine::Hooks {
public:
    static constexpr double BuildingMaterialPerClick = 10;

    CheatService(CheatList& list, LoadedScenesDataRepository& scenes, const ConfigService& config,
                 SoftCurrencyService& currencies, HardCurrencyService& diamonds, BuildingMaterialService& material,
                 BlockableService& blockables, TutorialService& tutorials, TimeWarpService& warps,
                 BluePrintService& bluePrints, BluePrintDropService& drops, ProducerUpgradeService& upgrades,
                 engine::World& world);

    void AddMoneyToCurrentTown(double amount);
    void AddDiamonds(double amount);
    void RemoveCurrenciesExeptGloryAndBuildingmaterial();
    void RemoveMoneyInCurrentTown();  // also subtracts it from the Money that the town has earned
    void AddBuildingMaterial();
    void AddLevelToCurrentTown();
    void AddLevelToSelectedProducer(int levelsToAdd);  // costs as much as usual
    void TimeWarpRegionFor(float seconds);
    void UnlockManagerForCurrentTown();
    void AddBlueprint();
    void AddBlueprints();

    void RepairStreets();  // removes paths that lead nowhere or are there twice, and numbers the waypoints

    void UnlockAllBlockables();
    void BlockAll();
    void SolveTutorial();

private:
    void addKeys(CheatList& list);
    void addButtons(CheatList& list);

    const LoadedScenesData& _scenes;
    const ConfigService& _config;
    SoftCurrencyService& _currencies;
    HardCurrencyService& _diamonds;
    BuildingMaterialService& _material;
    BlockableService& _blockables;
    TutorialService& _tutorials;
    TimeWarpService& _warps;
    BluePrintService& _bluePrints;
    BluePrintDropService& _drops;
    ProducerUpgradeService& _upgrades;
    engine::World& _world;
};
