#include "setup.hpp"

#include "buildings.hpp"
#include "economy/production.hpp"
#include "economy/town_building.hpp"
#include "foundation/messaging_service.hpp"
#include "payouts/ads.hpp"
#include "payouts/bonuses.hpp"
#include "payouts/time_warp.hpp"
#include "shell/conditions/unlocks.hpp"
#include "shell/scenes/scene_loading_service.hpp"
#include "shell/views/common_popups.hpp"
#include "town_camera.hpp"
#include "town_navigation.hpp"
#include "town_selection.hpp"

void RegisterTownScene(engine::Design& design);
void RegisterTownHud(engine::Design& design);
void RegisterTownPanels(engine::Design& design);
void RegisterPayouts(engine::Design& design);
void RegisterTownTutorials(engine::Design& design);

void RegisterTownView(engine::Design& design) {
    RegisterTownScene(design);
    RegisterTownHud(design);
    RegisterTownPanels(design);
    RegisterPayouts(design);
    RegisterTownTutorials(design);
}

void BindTownServices(engine::Container& base) {
    base.Single<TownNavigationHandler, ITownNavigation>();
    base.Single<BuildingViewModelHandler>();
    base.Single<TimeWarpProcessService>();
    base.Single<VideoAdBonusNotificationCreator>();
    BindAds(base);
}

void BindTownView(engine::Container& town) {
    town.Single<TownViewCameraHandler, CameraHandler>();
    town.Single<TownInitializer>();
    town.Single<TownObjectSelectionHandler>();
}
