#include "setup.hpp"

#include "engine/register.hpp"
#include "engine/scenery/camera.hpp"
#include "town_camera.hpp"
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
