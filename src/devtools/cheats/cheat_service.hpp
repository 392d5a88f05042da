#pragma once
#include "cheat_list.hpp"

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

// The cheats for towns, wallet, blueprints and tutorials. Those that need a town or a region do nothing without one.
class CheatService : public engine::Hooks {
public:
    static constexpr double BuildingMaterialPerClick = 10;

    CheatService(CheatList& list, LoadedScenesDataRepository& scenes, const ConfigService& config,
                 SoftCurrencyService& currencies, HardCurrencyService& diamonds, BuildingMaterialService& material,
                 BlockableService& blockables, TutorialService& tutorials, TimeWarpService& warps,
                 BluePrintService& bluePrints, BluePrintDropService& drops, ProducerUpgradeService& upgrades);

    void AddMoneyToCurrentTown(double amount);
    void AddDiamonds(double amount);
    void RemoveCurrenciesExeptGloryAndBuildingmaterial();
    void RemoveMoneyInCurrentTown();  // as if it had never been earned
    void AddBuildingMaterial();
    void AddLevelToCurrentTown();
    void AddLevelToSelectedProducer(int levelsToAdd);  // at their usual price
    void TimeWarpRegionFor(float seconds);
    void UnlockManagerForCurrentTown();
    void AddBlueprint();
    void AddBlueprints();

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
};
