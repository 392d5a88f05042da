/*
 * Counts the towns of the map that wait for the player. Construct ties the inherited update() to
 * three occasions: a change of the material stock, a change of the permission to navigate, and a
 * finished building.
 */
#include "map_notifications.hpp"

#include "economy/town_building.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/conditions/unlocks.hpp"
#include "shell/menu/side_menu.hpp"

void MapNotification::Construct(const KingdomData& kingdom, const RegionTownsService& towns,
                                const MainMenuHandler& menu, UnlockConditionsTemplateRepository& unlocks,
                                MessagingService& messages) {
    _kingdom = &kingdom;
    _towns = &towns;
    _menu = &menu;
    _unlocks = &unlocks;
    _occasions.push_back(kingdom.TownBuildCurrencyAmount.Subscribe({this, &MenuNotification::update}));
    _occasions.push_back(menu.NavigateToRegionAllowed.Subscribe({this, &MenuNotification::update}));
    _occasions.push_back(
        messages.Subscribe(TownEvents::TownFinishedBuilding, [this](TownData&) { MenuNotification::update(); }));
}

int MapNotification::count() {
    // While the map cannot be entered or is still locked, no town counts, whatever its state.
    if (!_menu->NavigateToRegionAllowed || !_unlocks->IsUnlocked(UnlockConditionType::KingdomMenuButton)) return 0;
    return int(std::ranges::count_if(_kingdom->GetTownDatas(), [&](const TownData* town) {
        // A town that meets both tests counts once. Two towns ready to finish and one without a
        // build obstacle give 3.
        const bool isFinished = town->TownBuildData.ReadyToFinishBuild && !town->IsBuilt();
        return isFinished || _towns->CheckBuild(*town) == BuildObstacle::None;
    }));
}
