/*
 * Makes the league feature known to the engine in two steps: Register lists the component types
 * that designs can use, and Bind puts the shared objects into the container. The components
 * receive such objects through their Construct methods, so a type that is added to one list often
 * needs a partner in the other.
 */
#include "setup.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/endpoints/match_backend.hpp"
#include "backend/time_sync_service.hpp"
#include "battle/bridge/fight_observer.hpp"
#include "competition/setup.hpp"
#include "daily_bonus_popups.hpp"
#include "engine/design/register.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "league_change_popup.hpp"
#include "league_ranking.hpp"
#include "league_tab.hpp"
#include "military/league/league_design_settings.hpp"
#include "military/league/league_service.hpp"
#include "military/records/military_data.hpp"
#include "military/services/battle_experience.hpp"
#include "profile/alias.hpp"
#include "profile/profile_data.hpp"
#include "rank_changes.hpp"
#include "report_popup.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/sound_service.hpp"
#include "shop/reward_views/reward_looks.hpp"
#include "shop/rewards.hpp"
#include "toolkit/pictures/player_picture.hpp"

void competition::league::Register(engine::Design& design) {
    using namespace SFL::DailyLeagueBonus;
    using namespace SFL::League;
    using namespace SFL::MilitaryView;
    using namespace SFL::MilitaryView::Ranking;

    // StandingDisplay, the base of most of these, is not listed, because its draw is pure virtual
    // and no object of it can exist. The "Last" variants are types of their own and need their own
    // entries.
    design.Register<PlayerLeagueDisplay, LastLeagueDisplay, PlayerRankDisplay, LastRankDisplay, PlayerScoreDisplay,
                    LastScoreDisplay, LeagueThreshholdDisplay, PlayerLeagueThreshholdDisplay,
                    LastLeagueThreshholdDisplay, PlayerLeaguePanelDisplay>();
    design.Register<LeagueBanner, LeagueBannerView, LastLeagueBannerView, LeagueView, LastLeagueView>();
    design.Register<MilitaryLeagueView, MilitaryLeagueViewScrollReseter, LeagueRankChangedAnimationControll>();
    design.Register<LeagueChangedPopupView, LeagueChangedPopupHandler, SFL::Sound::LeagueUpSoundControl>();
    // The two buttons get a writable MilitaryRanking and the other three a const one, so among
    // these only the buttons choose the league.
    design.Register<RankingButton, PlayerLeagueInfoRankingButton, MilitaryRankingView, AsyncMilitaryRankingLoader,
                    MilitaryRankingItem>();
    design.Register<DailyLeagueBonusRewardItem, DailyLeagueBonusCollectButton, DailyLeagueBonusPopup,
                    DailyLeagueBonusPopupHandler, DailyLeagueInfoPopup, MilitaryLeagueNotification>();
    design.Register<OfflineFightEarnings, OfflineFightsPopup, MilitaryReportsMenuButton, MilitaryReportsNotification>();
}

void competition::league::Bind(engine::Container& base) {
    using namespace SFL::DailyLeagueBonus;

    // The tracker belongs here and not to the tab, because it has to go on counting while the tab
    // is closed. MilitaryRanking must be one object for buttons and views, or the chosen league
    // would not reach the ranking.
    BindAll<SFL::League::RankChangeTracker, SFL::MilitaryView::Ranking::MilitaryRanking>(base);
    BindAll<DailyLeagueBonusDataRepository, DailyLeagueBonusService, DailyLeagueBonusOffer>(base);
    // The menu button reads the unseen report from the checker and the popup applies it there, so
    // both must work with the same checker.
    BindAll<OfflineFightsService, OfflineFightsChecker>(base);
}
