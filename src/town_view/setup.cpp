#include "setup.hpp"

#include "economy/production.hpp"
#include "engine/register.hpp"
#include "engine/scenery/camera.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/scenes/scene_loading_service.hpp"
#include "town_camera.hpp"
#include "town_navigation.hpp"
#include "travellers.hpp"
#include "walkers.hpp"

static void Read(engine::Reader& reader, const engine::Value& value, WaypointHandler& target) {
    engine::Read<WaypointHandler>(reader, value, target);
    for (const std::string& mistake : target.ConnectWaypoints()) reader.Mistake(value, mistake);
}

void RegisterTownView(engine::Design& design) {
    design.Register<Waypoint, WaypointHandler, NPCViewModel, WorkerNPCViewModel, NPCRemoveAnimationBehaviour>();
    design.Register<Traveller, TownViewCameraInstaller>();
}

void BindTownServices(engine::Container& base) { base.Single<TownNavigationHandler, ITownNavigation>(); }

void BindTownView(engine::Container& town) { town.Single<TownInitializer>(); }
