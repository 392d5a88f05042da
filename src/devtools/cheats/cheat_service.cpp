/*
 * Fills the cheat list with keys and buttons, and carries out their actions on the town or region
 * that is open. The constructor stores the services first and then adds the entries, whose lambdas
 * capture this object, so it must outlive the list's use. Most actions go through the economy
 * services, while a few write directly to the town's data. The current town and region are looked
 * up at each call, because the player can change them at any time.
 */
#include "cheat_service.hpp"

#include "economy/blueprints.hpp"
#include "economy/producers.hpp"
#include "economy/time_warps.hpp"
#include "economy/wallets.hpp"
#include "engine/core/log.hpp"
#include "engine/core/world.hpp"
#include "foundation/config/config_service.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/tutorials/tutorial_service.hpp"
#include "town_view/buildings.hpp"
#include "town_view/waypoints.hpp"

CheatService::CheatService(CheatList& list, LoadedScenesDataRepository& scenes, const ConfigService& config,
                           SoftCurrencyService& currencies, HardCurrencyService& diamonds,
                           BuildingMaterialService& material, BlockableService& blockables, TutorialService& tutorials,
                           TimeWarpService& warps, BluePrintService& bluePrints, BluePrintDropService& drops,
                           ProducerUpgradeService& upgrades, engine::World& world)
    : _scenes(scenes.Data()),
      _config(config),
      _currencies(currencies),
      _diamonds(diamonds),
      _material(material),
      _blockables(blockables),
      _tutorials(tutorials),
      _warps(warps),
      _bluePrints(bluePrints),
      _drops(drops),
      _upgrades(upgrades),
      _world(world) {
    addKeys(list);
    addButtons(list);
}

void CheatService::addKeys(CheatList& list) {
    using engine::Key;
    // The key number counts up with the amounts, so 1 gives 1e6, 2 gives 1e9 and 9 gives 1e30.
    // This needs the digit keys to have consecutive values in the enum, and at most nine amounts.
    int key = int(Key::Digit1);
    for (const float amount : {1e6f, 1e9f, 1e12f, 1e15f, 1e18f, 1e21f, 1e24f, 1e27f, 1e30f})
        list.Keys.push_back({Key(key++), [this, amount] { AddMoneyToCurrentTown(amount); }});
    // Shortcuts repeat by default, so holding D adds 1000 diamonds in every frame, which makes
    // 60000 after 60 frames.
    list.Keys.push_back({Key::D, [this] { AddDiamonds(1000); }});
    list.Keys.push_back({Key::R, [this] { RemoveCurrenciesExeptGloryAndBuildingmaterial(); }});
    list.Keys.push_back({Key::B, [this] { AddBuildingMaterial(); }});
    // Without repeats, this runs once per press, however long the key is held.
    list.Keys.push_back({.Key = Key::U, .Run = [this] { UnlockAllBlockables(); }, .Repeats = false});
    list.Keys.push_back({Key::X, [this] { BlockAll(); }});
    list.Keys.push_back({Key::T, [this] { SolveTutorial(); }});
}

void CheatService::addButtons(CheatList& list) {
    const std::vector<CheatList::Button> buttons{
        {"AddMoney", "Money +1e15", [this] { AddMoneyToCurrentTown(1e15f); }},
        {"AddMoreMoney", "Money +1e21", [this] { AddMoneyToCurrentTown(1e21f); }},
        {"RemoveMoney", "No Money", [this] { RemoveMoneyInCurrentTown(); }},
        {"AddDiamonds", "Diamonds +1000", [this] { AddDiamonds(1000); }},
        {"AddMaterial", "Material +10", [this] { AddBuildingMaterial(); }},
        {"LevelUp", "Town level +1", [this] { AddLevelToCurrentTown(); }},
        {"Add10Levels", "Producer +10", [this] { AddLevelToSelectedProducer(10); }},
        {"Add100Levels", "Producer +100", [this] { AddLevelToSelectedProducer(100); }},
        {"UnlockManagers", "Hire managers", [this] { UnlockManagerForCurrentTown(); }},
        {"WarpHalfHour", "Warp 30 min", [this] { TimeWarpRegionFor(1800); }},
        {"Warp1Hour", "Warp 1 h", [this] { TimeWarpRegionFor(3600); }},
        {"Warp5Hours", "Warp 5 h", [this] { TimeWarpRegionFor(18000); }},
        {"Warp24Hours", "Warp 24 h", [this] { TimeWarpRegionFor(86400); }},
        {"AddBlueprints", "Blueprint parts +10", [this] { AddBlueprints(); }},
        {"RepairStreets", "Repair streets", [this] { RepairStreets(); }},
        {"UnblockAll", "Unblock all", [this] { UnlockAllBlockables(); }},
        {"SolveTutorials", "Solve tutorials", [this] { SolveTutorial(); }}};
    // Appends to the list and keeps the buttons that other services have already added.
    list.Buttons.insert(list.Buttons.end(), buttons.begin(), buttons.end());
}

void CheatService::AddMoneyToCurrentTown(double amount) {
    // The callers pass float literals, so the amounts are rounded: 1e15f arrives here as
    // 999999986991104.
    if (TownData* town = _scenes.CurrentTown) _currencies.AddCurrency(*town, SoftCurrency::Money, amount);
}

void CheatService::AddDiamonds(double amount) { _diamonds.AddHardCurrency(amount); }

void CheatService::RemoveCurrenciesExeptGloryAndBuildingmaterial() {
    // Requests exactly the current balance, so that nothing is left. This happens even if no town
    // is open, unlike the removal of Money below.
    _diamonds.RequestHardCurrency(_diamonds.CurrentHardCurrency());
    if (TownData* town = _scenes.CurrentTown)
        _currencies.RequestCurrency(*town, SoftCurrency::Money, town->GetCurrency(SoftCurrency::Money));
}

void CheatService::RemoveMoneyInCurrentTown() {
    TownData* town = _scenes.CurrentTown;
    if (!town) return;
    // This is a reference, so the assignment at the end changes the town's own total.
    double& earned = town->TotalEarnedCurrencies[SoftCurrency::Money];
    // Sets the Money to 0 and keeps the old amount for the subtraction. With 500 held and 800
    // earned, the total becomes 300; with 500 held and 300 earned, it becomes 0.
    const double removed = std::exchange(town->Currencies[SoftCurrency::Money], 0);
    // At least 0, because the Money that a town has at its start does not count as earned.
    earned = std::max(earned - removed, 0.0);
}

void CheatService::AddBuildingMaterial() {
    // The material does not belong to a town, so an open region is enough.
    if (*_scenes.CurrentRegion) _material.AddMaterial(BuildingMaterialPerClick);
}

void CheatService::AddLevelToCurrentTown() {
    TownData* town = _scenes.CurrentTown;
    if (!town) return;
    const double needed = _config.TownLayoutGloryToLevel(*town, *town->Level);
    // Tops up the Glory to one above the amount needed. If 500 are needed and the town has 120, it
    // gets 381 and ends with 501. The level itself is not written here.
    _currencies.AddCurrency(*town, SoftCurrency::Glory, needed - town->GetCurrency(SoftCurrency::Glory) + 1);
}

void CheatService::AddLevelToSelectedProducer(int levelsToAdd) {
    TownData* town = _scenes.CurrentTown;
    if (!town) return;
    // The selected object can be something other than a producer. The cast then gives null, and no
    // upgrade is made.
    if (auto* producer = dynamic_cast<ProducerViewModel*>(town->ObjectSelectionData.SelectedObject->Get()))
        _upgrades.MultipleOutputUpgradesForProducer(producer->Data(), levelsToAdd);
}

void CheatService::TimeWarpRegionFor(float seconds) {
    RegionData* region = _scenes.CurrentRegion;
    if (!region) return;
    // Credits what each built town of the region would earn in this time, not just the open one.
    // The clock does not move, so timers are not affected by this method.
    for (TownData* town : region->GetTownDatas()) {
        if (!town->IsBuilt()) continue;
        for (const SoftCurrency currency : {SoftCurrency::Money, SoftCurrency::Glory})
            _currencies.AddCurrency(*town, currency, _warps.CalculateCurrency(currency, *town, seconds));
    }
}

void CheatService::UnlockManagerForCurrentTown() {
    TownData* town = _scenes.CurrentTown;
    if (!town) return;
    // These flags are set directly in the town's data, without taking any payment here.
    town->DistributeWorkersUnlocked() = true;
    town->MultiBuildUnlocked = true;
    town->TownHallUnlocked = true;
}

void CheatService::AddBlueprint() {
    // The draw can come back empty when no part is left to give. That is logged, and nothing is
    // granted.
    if (const auto part = _drops.RandomNewWeighted()) _bluePrints.Grant(*part);
    else engine::LogError("No more blueprints");
}

void CheatService::AddBlueprints() {
    // Each part is granted before the next one is drawn. If the draws run dry after 7 parts, the
    // other 3 passes each log the error.
    for (int count = 0; count < 10; ++count) AddBlueprint();
}

void CheatService::RepairStreets() {
    // The search starts at the root of the world, so it is not limited to the open town.
    for (WaypointHandler* streets : _world.Root().GetAll<WaypointHandler>()) {
        streets->ValidateAllWaypoints();
        streets->ValidateAllPaths();
    }
}

void CheatService::UnlockAllBlockables() { _blockables.UnblockEverything(); }
// The empty list means that there are no exceptions.
void CheatService::BlockAll() { _blockables.BlockAllBut({}); }
void CheatService::SolveTutorial() { _tutorials.SolveTutorials(); }
