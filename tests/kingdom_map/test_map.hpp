#pragma once
#include "engine/ui/label.hpp"
#include "foundation/bind_all.hpp"
#include "kingdom_map/boss_towns/boss_town_data.hpp"
#include "kingdom_map/map/region_camera.hpp"
#include "kingdom_map/map/regions.hpp"
#include "kingdom_map/setup.hpp"
#include "shell/conditions/setup.hpp"
#include "shell/reminders.hpp"
#include "shell/scenes/navigation.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/views/common_popups.hpp"
#include "shop/reward_views/reward_looks.hpp"
#include "shop/test_shop.hpp"
#include "toolkit/layout/screen_positions.hpp"
#include "toolkit/notifications/requests.hpp"
#include "town_view/test_town.hpp"

// The kingdom of a new player with its map, but without the map's header.
class TestMap : public TestTown {
public:
    explicit TestMap(const KingdomSetting& setting = {}) : TestTown(withMap(setting)) {
        Design.Add(R"({ "name": "MapBase", "children": [ { "name": "Popups", "Canvas": {}, "PopupLayer": {} },
                                                         { "use": "KingdomMapInBase" } ] })",
                   "base");
        World.Make("MapBase", *Device, [](engine::Container& context) {
            BindAll<RewardLooks, TimeFormattingService, PopupQueue, PopupHandler, RemindersWanted>(context);
        });
        Design.Add(R"({ "name": "MapVisit", "use": "MapCamera" })", "map");
        Design.Add(
            R"({ "name": "EnemyToken", "use": "EnemyLair", "takes": { "spot": null }, "TownTokenViewModel": {} })",
            "design/templates/clash/enemy_token.json");  // replaces the token that leads to a fight
        LockUntil(R"("BuildTownInstantlyButton": null, "RealyWantToBuildTownPopup": null)");
    }

    void OpenMap() {
        Seen<ScreenPositionsRepository>().AddPosition(KeyOf(ScreenPositionKey::BuildingMaterialIcon), glm::vec2(0));
        Visit = &World.Make("MapVisit", *Device, [this](engine::Container& context) {
            BindAll<PopupQueue, PopupHandler, CommonPopups>(context);
            context.Instance<ITownNavigation>(_navigation);
        });
        World.Make("MainRegion", *Visit);
        Frames(3);
    }
    void CloseMap() {
        Visit->Destroy();
        Frames(1);
    }
    engine::Node& At(const std::string& part, const std::string& name) { return *Visit->Find(part)->Find(name); }

    BossTownData& Boss(BossTownType type = BossTownType::GrasSettingBoss) {
        return Get<BossTownDataRepository>().GetBossTownData(type);
    }

private:
    static KingdomSetting withMap(KingdomSetting setting) {
        setting.More = [](engine::Container& context) {
            shell::conditions::Bind(context);
            BindAll<LoadedScenesDataRepository, NotificationsData>(context);
            kingdom_map::Register(context.Get<engine::Design>());
            kingdom_map::Bind(context);
        };
        return TestShop::WithShop(setting);
    }

    struct NoNavigation : ITownNavigation {
        SceneLoadingOperations GetNavigateToTownOperations(TownData&) override { return {}; }
        void NavigateToTown(TownData&) override {}
        void NavigateToLastTown() override {}
    };
    NoNavigation _navigation;
};
