#include "setup.hpp"

#include "engine/design/register.hpp"
#include "foundation/config/config_service.hpp"
#include "header.hpp"
#include "labour_bar.hpp"
#include "notification_column.hpp"
#include "shell/conditions/celebrations.hpp"

void town_view::hud::Register(engine::Design& design) {
    design.Register<TownSceneViewHandler, TownCurrencyViewHandler, TownLevelViewHandler, LevelUpEffectViewModel,
                    LabourBarViewModel, TownViewNotificationContainerViewModel>();
}
