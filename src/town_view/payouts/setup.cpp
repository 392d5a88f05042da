/*
 * Makes the classes of the payout popups, their buttons and their notifications known to the
 * design, and binds the two ad services as singles. town_view::Register and town_view::Bind call
 * these functions, so the rest of the program need not know them. A new popup class needs an entry
 * in Register, and its header must be included here because the call names the class.
 */
#include "setup.hpp"

#include "ads.hpp"
#include "backend/save/data_save_handler.hpp"
#include "backend/time_sync_service.hpp"
#include "blueprint_views.hpp"
#include "bonus_buttons.hpp"
#include "bonuses.hpp"
#include "economy/production.hpp"
#include "economy/wallets.hpp"
#include "engine/design/register.hpp"
#include "engine/platform/rewarded_ads.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "foundation/quillop_config.hpp"
#include "helper_effects.hpp"
#include "helpers.hpp"
#include "offline.hpp"
#include "shell/application_settings.hpp"
#include "shell/conditions/unlocks.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/views/common_popups.hpp"
#include "shop/inventory.hpp"
#include "shop/membership.hpp"
#include "shop/power_ups.hpp"
#include "time_warp.hpp"
#include "toolkit/effects/scene_effects.hpp"

void town_view::payouts::Register(engine::Design& design) {
    design.Register<GainsView, VideoAdAlertPopup, AdButton, BonusButtons, OfflineTimePopupViewModel,
                    AddOfflineTimeRessources, LocalizeOfflineTimeBonus>();
    // PayoutPopup and UseManagerPopup are in no list, because they have pure virtual methods and
    // cannot be created themselves. The TimeWarpProcessService that the last two classes take in
    // Construct is bound in town_view::Bind.
    design.Register<TimeWarpPopup, AfterTimeWarpPopup, TownHallInventoryView, ShopTimeWarps>();
    design.Register<UnlockManagerPopup, UseWorkerManagerPopup, WorkerManagerAlreadyInUsePopup, MultiBuildEntry,
                    TownMultiBuildPopupViewModel, DistributeWorkersButton, MaximizeEfficiencyButton, ToggleFoldout>();
    design.Register<HelperEffect, RaisedBuildingsCheer>();
    design.Register<LevelUpPopupViewModel, VideoAdBonusPopup, LevelUpNotificationCreator, LevelUpNotification,
                    VideoAdBonusNotification>();
    design.Register<BluePrintSubject, BluePrintPlan, FinishBlueprintAssemblyPopup, BluePrintRow, BluePrintsScreen,
                    BluePrintsNotification>();
}

void town_view::payouts::Bind(engine::Container& base) {
    base.Single<Ads>();
    base.Single<AdTimingService>();
}
