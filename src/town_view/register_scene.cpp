/*
 * Registers the classes of a town's scene with the design: waypoints and walkers, buildings, lots
 * and decor, and the helpers that deselect buildings. It also defines how a WaypointHandler is
 * read, which needs a second step after its fields are loaded.
 */
#include "building_looks.hpp"
#include "buildings.hpp"
#include "decor.hpp"
#include "economy/blueprints.hpp"
#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/scenery/views.hpp"
#include "engine/ui/label.hpp"
#include "feedback.hpp"
#include "foundation/config/config_service.hpp"
#include "locked_site.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/conditions/unlocks.hpp"
#include "toolkit/camera/camera_handler.hpp"
#include "toolkit/input_handler.hpp"
#include "toolkit/layout/screen_positions.hpp"
#include "town_selection.hpp"
#include "travellers.hpp"
#include "walkers.hpp"

static void Read(engine::Reader& reader, const engine::Value& value, WaypointHandler& target) {
    // The qualified call picks the engine's general reader; a plain Read would call this function
    // again without end.
    engine::Read<WaypointHandler>(reader, value, target);
    // Connecting needs the waypoints that were just read. Each mistake is reported at this value,
    // and the loop goes on to the next.
    for (const std::string& mistake : target.ConnectWaypoints()) reader.Mistake(value, mistake);
}

void RegisterTownScene(engine::Design& design) {
    design.Register<Waypoint, WaypointHandler, NPCViewModel, WorkerNPCViewModel, NPCRemoveAnimationBehaviour,
                    Traveller>();
    design.Register<BuildingLooks, ProducerViewModel, TownHallViewModel, WorkerBuildingViewModel>();
    design.Register<LockedSite, Billboard, TickOutputViewModel, WorkerErrand, TownSound>();
    design.Register<TownClutterObject, TownDifferentiatorObject, ShowIfTownHallBuilt, DisplayOnTownBuild>();
    design.Register<DeselectBuildingInTownOnStart, DeselectProducerOnDestroy>();
}
