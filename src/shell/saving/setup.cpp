#include "setup.hpp"

#include "backend/save/deeds.hpp"
#include "engine/design/register.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "save_views.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/views/common_popups.hpp"
#include "silent_save_handler.hpp"

void shell::saving::Register(engine::Design& design) {
    design.Register<SaveOnLoad, SaveProcessHandler, SaveGamePopup, SaveFailedPopup, SaveDamagedPopup>();
}

void shell::saving::Bind(engine::Container& base) {
    base.Single<SilentSaveHandler>();
    base.Single<DeviceMismatchService>();
    base.Single<RemoteSaveFailedService>();
    base.Single<DeedEndTeller>();
}
