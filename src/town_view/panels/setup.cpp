/*
 * Makes the components of this folder's panels known to an engine::Design, grouped by detail
 * views, upgrade panels and requirement displays. It creates none of them.
 */
#include "setup.hpp"

#include "economy/blueprints.hpp"
#include "economy/producers.hpp"
#include "engine/design/register.hpp"
#include "foundation/config/config_service.hpp"
#include "level_row.hpp"
#include "shell/conditions/unlocks.hpp"
#include "shell/views/common_popups.hpp"
#include "shell/views/views.hpp"
#include "shop/diamond_costs_button.hpp"
#include "shop/power_ups.hpp"
#include "town_view/buildings.hpp"
#include "upgrade.hpp"

void town_view::panels::Register(engine::Design& design) {
    design.Register<LevelRowKeeper, TownDetailsViewHandler, NoSelectedDetails, TownHallDetailsViewHandler,
                    WorkerBuildingDetailsViewHandler>();
    design.Register<ProducerBuildingSpaceDetailsViewHandler, BuiltProducerDetailsViewHandler>();
    design.Register<ProducerPanel, UpgradeProducerPanelContainer, ProducerUpgradeButton,
                    BuyOutputUpgradeWithDiamondsNotificationContent>();
    // A ProducerPanel may leave this field unset, because onSelectedProducerChange tests it before
    // it subscribes the timeline. The other references of the panel are used without a test, so
    // they are not excused here.
    design.MayLack<ProducerPanel>({"_blink"});
    design.Register<ProducerUpgradeBuildingRequirementDisplay, ProducerUpgradeBuildingRequirementDisplayContainer,
                    FocusRequiredBuildingButton, ProducerRequirementMissingNote>();
}
