/*
 * Registers the component types of the views with the design, and binds the services behind
 * popups, back key and screens as single objects of a container.
 */
#include "setup.hpp"

#include "account_key.hpp"
#include "back_key.hpp"
#include "common_popups.hpp"
#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/net/http.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "engine/records/preferences.hpp"
#include "engine/ui/interface.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/config_loader.hpp"
#include "foundation/config/version.hpp"
#include "foundation/quillop_backend.hpp"
#include "foundation/quillop_config.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/texts/translation_module.hpp"
#include "shell/thread_runner.hpp"
#include "small_components.hpp"
#include "views.hpp"

void shell::views::Register(engine::Design& design) {
    design.Register<Localize, GameVersionLocalizable, BackActionRegistrar, NavigateBackButton, View, ViewStack,
                    AccountKey>();
    // A view without a ShowHide is switched on and off directly, as View checks `_motion` before
    // each use.
    design.MayLack<View>({"_motion"});
    design.RegisterForDevelopment<ThreadRunner, UIAlwaysOnTop>();
    design.Register<PopupLayer, ScenePopups, PopupViewModel, AdvisorPopupViewModel, InfoTextPopup, ListPopupEntry,
                    TranslatedListPopupViewModel, InfoDisplayer, ExitGamePopupViewModel>();
}

void shell::views::Bind(engine::Container& base) {
    base.Single<BackActionService>();
    // ScenePopups binds a handler again for its scene but no queue, so that popups of different
    // scenes wait for each other here.
    base.Single<PopupQueue>();
    base.Single<PopupHandler>();
    base.Single<CommonPopups>();
    base.Single<KeyInputHandler>();
    base.Single<ApplicationService>();
    base.Single<ViewService>();
    // NavigationService writes to this object by reference, so whoever shows the need must read
    // the same one.
    base.Single<ShopNeed>();
    base.Single<NavigationService>();
}
