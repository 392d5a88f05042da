/*
 * Assembles the town view from its parts. Register makes the scene's classes known to the design
 * and passes the same design on to the HUD, panels, payouts and tutorials. Bind and BindTown fill
 * two containers: one for services that do not depend on a particular town, the other for those
 * built around the town being visited.
 */
#include "setup.hpp"

#include "building_looks.hpp"
#include "buildings.hpp"
#include "decor.hpp"
#include "economy/blueprints.hpp"
#include "economy/production.hpp"
#include "economy/town_building.hpp"
#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/scenery/views.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/orientation.hpp"
#include "feedback.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "hud/setup.hpp"
#include "locked_site.hpp"
#include "panels/setup.hpp"
#include "payouts/bonuses.hpp"
#include "payouts/setup.hpp"
#include "payouts/time_warp.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/conditions/unlocks.hpp"
#include "shell/scenes/scene_loading_service.hpp"
#include "shell/views/common_popups.hpp"
#include "toolkit/camera/camera_handler.hpp"
#include "toolkit/input_handler.hpp"
#include "toolkit/layout/screen_positions.hpp"
#include "toolkit/selection.hpp"
#include "town_camera.hpp"
#include "town_navigation.hpp"
#include "town_selection.hpp"
#include "travellers.hpp"
#include "tutorials/setup.hpp"
#include "walkers.hpp"

static void Read(engine::Reader& reader, const engine::Value& value, WaypointHandler& target) {
    // Fills the handler's own fields first, because ConnectWaypoints works on them. Without the
    // qualification, this function would call itself.
    engine::Read<WaypointHandler>(reader, value, target);
    for (const std::string& mistake : target.ConnectWaypoints()) reader.Mistake(value, mistake);
}

void town_view::Register(engine::Design& design) {
    design.Register<Waypoint, WaypointHandler, NPCViewModel, WorkerNPCViewModel, NPCRemoveAnimationBehaviour,
                    Traveller>();
    // A character without a start waypoint is accepted; the field is named here so that its
    // absence is not a mistake.
    design.MayLack<NPCViewModel>({"_startWaypoint"});
    design.Register<BuildingLooks, ProducerViewModel, TownHallViewModel, WorkerBuildingViewModel>();
    design.Register<LockedSite, TickOutputViewModel, WorkerErrand, TownSound>();
    design.Register<TownClutterObject, TownDifferentiatorObject, ShowIfTownHallBuilt, DisplayOnTownBuild>();
    design.RegisterForDevelopment<DeselectBuildingInTownOnStart, DeselectProducerOnDestroy>();
    hud::Register(design);
    panels::Register(design);
    payouts::Register(design);
    tutorials::Register(design);
}

void town_view::Bind(engine::Container& base) {
    base.Single<TownNavigationHandler, ITownNavigation>();
    base.Single<ObjectSelectionService>();
    base.Single<BuildingViewModelHandler>();
    // It gets its town or region with each Offer and keeps neither, so one instance can serve the
    // town hall and the shop alike.
    base.Single<TimeWarpProcessService>();
    base.Single<VideoAdBonusNotificationCreator>();
    payouts::Bind(base);
}

void town_view::BindTown(engine::Container& town) {
    // The camera and selection handlers take the TownData in their constructors and subscribe to
    // changes there or in the rig. In the base container, a single instance would stay tied to the
    // first town visited.
    town.Single<TownViewCameraHandler, CameraHandler>();
    town.Single<TownInitializer>();
    town.Single<TownObjectSelectionHandler>();
}
