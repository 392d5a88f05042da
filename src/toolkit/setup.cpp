#include "setup.hpp"

#include "camera/camera_handler.hpp"
#include "camera/focus_points.hpp"
#include "effects/flying_icons.hpp"
#include "engine/ui/interface.hpp"
#include "foundation/messaging_service.hpp"
#include "pointer_tools.hpp"
#include "selection.hpp"

void RegisterCamera(engine::Design& design);
void RegisterEffects(engine::Design& design);
void RegisterLists(engine::Design& design);
void RegisterNotifications(engine::Design& design);
void RegisterSounds(engine::Design& design);
void BindPictures(engine::Container& application);

void RegisterToolkit(engine::Design& design) {
    RegisterCamera(design);
    RegisterEffects(design);
    RegisterLists(design);
    RegisterNotifications(design);
    RegisterSounds(design);
}

void BindToolkit(engine::Container& application) {
    application.Single<ScreenPositionsRepository>();
    application.Single<UIActionsRepository>();
    application.Single<UIParticleService>();
    application.Single<DeviceService>();
    application.Single<CameraService>();
    application.Single<CameraFocusPointsRepository>();
    BindPictures(application);
}

void BindSelection(engine::Container& base) { base.Single<ObjectSelectionService>(); }
