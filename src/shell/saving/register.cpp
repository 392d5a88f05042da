#include "engine/design/register.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "save_views.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/setup.hpp"
#include "silent_save_handler.hpp"

void RegisterSaveViews(engine::Design& design) {
    design.Register<SaveOnLoad, SaveProcessHandler, SaveGamePopup, SaveFailedPopup>();
}

void BindSaveProcess(engine::Container& base) {
    base.Single<SilentSaveHandler>();
    base.Single<DeviceMismatchService>();
    base.Single<RemoteSaveFailedService>();
}
