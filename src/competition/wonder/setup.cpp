/*
 * Connects the wonder feature with the engine. Register() makes its component types known to the
 * design, and Bind() puts its services into the container. The components get these services
 * through their Construct() methods, so both lists are needed for the screens to work.
 */
#include "setup.hpp"

#include "backend/endpoints/season_backend.hpp"
#include "backend/save/data_save_handler.hpp"
#include "backend/time_sync_service.hpp"
#include "competition/setup.hpp"
#include "donation.hpp"
#include "donor_ranking.hpp"
#include "economy/kingdom_data.hpp"
#include "economy/wallets.hpp"
#include "engine/design/register.hpp"
#include "engine/drawing/model_image.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "profile/alias.hpp"
#include "profile/profile_data.hpp"
#include "reward_entry.hpp"
#include "reward_info.hpp"
#include "season_cycle.hpp"
#include "season_reward.hpp"
#include "shell/views/common_popups.hpp"
#include "shop/daily_uses.hpp"
#include "shop/membership.hpp"
#include "shop/packages.hpp"
#include "shop/reward_views/reward_looks.hpp"
#include "shop/rewards.hpp"
#include "shop/spare_rewards.hpp"
#include "toolkit/pictures/player_picture.hpp"
#include "wonder_screen.hpp"
#include "wonder_service.hpp"

// The classes are template arguments, so a removed or renamed class breaks the build here. A new
// component that is not added gives no compile error.
void competition::wonder::Register(engine::Design& design) {
    design.Register<WonderViewModelInitializer, WonderOnCurrentSeasonToFormerSeasonSwitcher, WonderLastSeasionButton,
                    WonderSeasonTypeObjectSwitcher, WonderSeasonRunningObjectSwitcher, UpdateWonderOnEnable,
                    WonderBuildingView, WonderMenuButton, WonderButton, WonderNotification>();
    design.Register<WonderGradeSlot, WonderGradeView, WonderGradeText, WonderGradeColorChecker,
                    WonderGradeInfoButtonShower, WonderLevelText, WonderCurrencyText, WonderProgressBar,
                    WonderTimeProgressBar, WonderSeasionEndDate, WonderSeasionEndTimer, CurrentWonderGradeLocalizable,
                    WonderSeasionEndDateLocalizable, WonderLevelView>();
    design.Register<WonderDonateButton, WonderDonatePopup, WonderDonatePopupCreatorButton>();
    design.Register<WonderRankingViewSettings, WonderRankingItem, AsyncRankingLoader, RankingView>();
    design.Register<WonderRewardEntry, WonderRewardRankRange, WonderBonusItemsRewardDetails,
                    WonderBonusRewardsContainer, WonderRewardDetailEntryContainer>();
    design.RegisterForDevelopment<WonderBonusRewardsDescriptionContainer>();
    // WonderRewardInfoPart is left out because it is abstract: its refresh() is pure virtual. Only
    // the parts derived from it are listed.
    design.Register<WonderRewardInfoPopup, WonderRewardInfoButton, WonderRewardInfoPopupChangeSelectedIndexButton,
                    WonderRewardInfoPopupSelectedGrade, WonderRewardInfoPopupShowOnSelectedGradeActive,
                    WonderRewardEntryContainer>();
    // These depend on each other: the displayer creates the popup from a template, and the popup
    // refers to the animation player.
    design.Register<WonderRewardPopup, WonderRewardAnimationPlayer, WonderRewardOfRankContainer,
                    WonderRewardPopupDisplayer>();
}

// WonderRepository takes the data repository and WonderService in its constructor.
// WonderRewardService takes WonderRepository and calls GetWonder() while it is constructed, so
// creating it can already start the first load of the seasons.
void competition::wonder::Bind(engine::Container& base) {
    BindAll<WonderDataRepository, WonderService, WonderRepository, WonderViewModel, WonderRewardService>(base);
    // WonderGradeCalculator and WonderTimer work through the Initialize() and Tick() that they
    // override from engine::Hooks. Grades and the change of season rely on them, even where no
    // other class asks for them.
    BindAll<WonderGradeCalculator, WonderTimer, WonderRanking>(base);
}
