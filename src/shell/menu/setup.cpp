#include "setup.hpp"

#include "engine/design/register.hpp"
#include "engine/ui/scroll_view.hpp"
#include "foundation/messaging_service.hpp"
#include "notifications.hpp"
#include "settings.hpp"
#include "shell/scenes/navigation.hpp"
#include "shell/sound_service.hpp"
#include "shell/texts/localizer.hpp"
#include "side_menu.hpp"

void shell::menu::Register(engine::Design& design) {
    design.Register<SideMenu, SwipeDetector, ScreenMenuButton, TravelMenuButton, LegalMenuButton, SideBarNotifications,
                    SideMenuOpenCondition, StandaloneSettingsControl, LanguageChoice>();
}

void shell::menu::Bind(engine::Container& base) {
    base.Single<ShowLegalPageSignal>();
    base.Single<MainMenuHandler>();
}
