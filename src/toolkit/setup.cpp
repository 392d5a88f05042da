/*
 * Gathers the setup of the toolkit's folders into two calls: Register makes the component types
 * known to the design, and Bind adds the shared services to the program's container. The sound
 * service is not bound here; sound::Bind does that, and needs a container with the player's
 * SoundSettings.
 */
#include "setup.hpp"

#include "camera/camera_handler.hpp"
#include "camera/focus_points.hpp"
#include "camera/setup.hpp"
#include "effects/flying_icons.hpp"
#include "effects/setup.hpp"
#include "engine/design/register.hpp"
#include "engine/ui/interface.hpp"
#include "foundation/messaging_service.hpp"
#include "lists/setup.hpp"
#include "notifications/setup.hpp"
#include "pictures/setup.hpp"
#include "pointer_tools.hpp"
#include "sound/setup.hpp"
#include "view_tab.hpp"

void toolkit::Register(engine::Design& design) {
    camera::Register(design);
    effects::Register(design);
    lists::Register(design);
    notifications::Register(design);
    sound::Register(design);
    design.Register<ViewTab>();
}

void toolkit::Bind(engine::Container& program) {
    program.Single<ScreenPositionsRepository>();
    program.Single<UIActionsRepository>();
    program.Single<UIParticleService>();
    program.Single<DeviceService>();
    program.Single<CameraService>();
    program.Single<CameraFocusPointsRepository>();
    pictures::Bind(program);
}
