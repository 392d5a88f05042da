/*
 * Sets up the scenes that map tests run in. The constructor passes the setting through withMap,
 * makes the base tree and adds the designs for a visit, OpenMap makes the visit with its own
 * services and then the region on top of it, and CloseMap destroys the visit. Nothing may read
 * Visit before OpenMap has set it.
 */
#include "test_map.hpp"

#include "engine/design/design.hpp"
#include "foundation/bind_all.hpp"
#include "kingdom_map/setup.hpp"
#include "shell/conditions/setup.hpp"
#include "shell/reminders.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/views/common_popups.hpp"
#include "shop/reward_views/reward_looks.hpp"
#include "shop/test_shop.hpp"
#include "toolkit/layout/screen_positions.hpp"
#include "toolkit/notifications/requests.hpp"

// The setting arrives as a copy, so the caller's object stays as it was, but a More that the
// caller had set is replaced here.
static KingdomSetting withMap(KingdomSetting setting) {
    setting.More = [](engine::Container& context) {
        shell::conditions::Bind(context);
        BindAll<LoadedScenesDataRepository, NotificationsData>(context);
        kingdom_map::Register(context.Get<engine::Design>());
        kingdom_map::Bind(context);
    };
    return TestShop::WithShop(setting);
}

TestMap::TestMap(const KingdomSetting& setting) : TestTown(withMap(setting)) {
    Design.Add(R"({ "name": "MapBase", "children": [ { "name": "Popups", "Canvas": {}, "PopupLayer": {} },
                                                     { "use": "KingdomMapInBase" } ] })",
               "base");
    World.Make("MapBase", *Device, [](engine::Container& context) {
        BindAll<RewardLooks, TimeFormattingService, PopupQueue, PopupHandler, RemindersWanted>(context);
    });
    Design.Add(R"({ "name": "MapVisit", "use": "MapCamera" })", "map");
    // The path has to stay that of the token's own template, because adding a design under the
    // same path is what replaces it.
    Design.Add(
        R"({ "name": "EnemyToken", "use": "EnemyLair", "takes": { "spot": null }, "TownTokenViewModel": { "_flag": "#Flag" } })",
        "design/templates/clash/enemy_token.json");  // replaces the token that leads to a fight
    LockUntil(R"("BuildTownInstantlyButton": null, "RealyWantToBuildTownPopup": null)");
}

void TestMap::OpenMap() {
    Seen<ScreenPositionsRepository>().AddPosition(KeyOf(ScreenPositionKey::BuildingMaterialIcon), glm::vec2(0));
    Visit = &World.Make("MapVisit", *Device, [this](engine::Container& context) {
        BindAll<PopupQueue, PopupHandler, CommonPopups>(context);
        context.Instance<ITownNavigation>(_navigation);
    });
    World.Make("MainRegion", *Visit);
    Frames(3);
}

void TestMap::CloseMap() {
    // Visit is not cleared here, so At may be used again only after the next OpenMap.
    Visit->Destroy();
    Frames(1);
}
