/*
 * Makes the map's component types known to the design data and adds its lasting services to the
 * base container. Register() and Bind() do not depend on each other's results. Services that
 * belong to the shown map, such as the camera handler, are bound by RegionViewInstaller, which is
 * itself one of the registered types.
 */
#include "setup.hpp"

#include "building_popups.hpp"
#include "camera_effects.hpp"
#include "economy/production.hpp"
#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "engine/core/input.hpp"
#include "engine/design/register.hpp"
#include "engine/scenery/camera.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/config_service.hpp"
#include "kingdom_map/boss_towns/boss_town_data.hpp"
#include "map_header.hpp"
#include "map_notifications.hpp"
#include "map_unlock.hpp"
#include "region_camera.hpp"
#include "region_installer.hpp"
#include "regions.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/menu/side_menu.hpp"
#include "shell/scenes/navigation.hpp"
#include "shell/views/common_popups.hpp"
#include "shop/diamond_costs_button.hpp"
#include "tokens.hpp"
#include "toolkit/effects/scene_effects.hpp"
#include "town_purchases.hpp"
#include "town_spot.hpp"

void kingdom_map::map::Register(engine::Design& design) {
    design.Register<RegionViewInstaller, ZoomDependantClippingPlaneSetter, ZoomToTransparency,
                    ChangeWaterColorByCamPosition>();
    // RegionContentLoadingCondition takes this separate route for development, unlike
    // RegionContentLoadedCondition, which is registered with the ordinary types below.
    design.RegisterForDevelopment<DalvoCameraMove, RegionContentLoadingCondition>();
    design.Register<TownBuildCurrencyDisplayViewModel, BuildingMaterialStockLocalizable, LocalizeTownName,
                    KingdomLevelViewHandler, KingdomLevelButtonViewModel, KingdomSound,
                    RegionViewNotificationContainerViewModel>();
    design.Register<RegionTownViewModel, RegionTownOfflineTimePopupIcon, TownTokenViewModel,
                    UnreachableTownBuildingSpaceViewModel, ReachableTownBuildingSpaceViewModel,
                    TownUnderConstructionViewModel, BuiltTownViewModel>();
    design.Register<BuildTownPopupViewModel, BuyTownBuildingMaterialPopup, ReduceBuildTimePopupViewModel>();
    // The design may leave out _trade, so code that uses this field of the popup has to allow for
    // it being unset.
    design.MayLack<TownBuildingPopup>({"_trade"});
    // RegionTeaser is abstract, so its two concrete classes are listed instead. A new teaser needs
    // its own entry here.
    design.Register<KingdomViewRegionDetector, RegionCameraRestrainer, RegionRevealAnimationPlayer, IslandTeaser,
                    DragonIslandTeaserObject, DragonRandomIdle>();
    design.Register<UnlockKingdomMenuButton, KingdomNavigationMenuButtonUnlockedCondition, RegionContentLoadedCondition,
                    TutorialAddTownCurrencyDependingOnTownLevel>();
}

void kingdom_map::map::Bind(engine::Container& base) {
    // Bound in the base container, these two are not tied to the time the map is shown. A service
    // that needs the CameraRig belongs in RegionViewInstaller, as the rig must be bound before it.
    base.Single<TownPurchaseService>();
    base.Single<FallenLords>();
}
