#pragma once
#include "engine/ui/label.hpp"
#include "foundation/bind_all.hpp"
#include "kingdom_map/map/region_camera.hpp"
#include "kingdom_map/map/regions.hpp"
#include "kingdom_map/setup.hpp"
#include "shell/scenes/navigation.hpp"
#include "shell/views/common_popups.hpp"
#include "shop/setup.hpp"
#include "toolkit/layout/screen_positions.hpp"
#include "town_view/test_town.hpp"

// A new player's kingdom, and its map without a header.
class TestMap : public TestTown {
public:
    TestMap() {
        RegisterShop(Design);
        RegisterKingdomMap(Design);
        Design.Add(R"({ "name": "MapVisit", "use": "MapCamera" })", "map");
        LockUntil(R"("BuildTownInstantlyButton": null, "RealyWantToBuildTownPopup": null)");
    }

    void OpenMap() {
        Seen<ScreenPositionsRepository>().AddPosition(KeyOf(ScreenPositionKey::BuildingMaterialIcon), glm::vec2(0));
        Visit = &World.Make("MapVisit", *Device, [this](engine::Container& context) {
            BindAll<PopupHandler, CommonPopups, LoadedScenesDataRepository>(context);
            context.Instance<ITownNavigation>(_navigation);
            context.Instance(_reveals);
        });
        World.Make("MainRegion", *Visit);
        Frames(3);
    }
    void CloseMap() {
        Visit->Destroy();
        Frames(1);
    }
    engine::Node& At(const std::string& part, const std::string& name) { return *Visit->Find(part)->Find(name); }

private:
    struct NoNavigation : ITownNavigation {
        SceneLoadingOperations GetNavigateToTownOperations(TownData&) override { return {}; }
        void NavigateToTown(TownData&) override {}
        void NavigateToLastTown() override {}
        TownData* PrepareTownShownIn(const std::string&) override { return nullptr; }
    };
    NoNavigation _navigation;
    PlayedRegionReveals _reveals;
};
