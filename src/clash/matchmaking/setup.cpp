/*
 * Connects matchmaking to the engine in two steps. Register makes the assets, installers and
 * components known to the design data, so that scenes can contain them. Bind puts the services
 * into the base container, from which those components and the services themselves receive what
 * they need. A new component therefore belongs in the first function, and a new service in the
 * second.
 */
#include "setup.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/endpoints/match_backend.hpp"
#include "backend/save/data_save_handler.hpp"
#include "backend/time_sync_service.hpp"
#include "battle/bridge/fight_observer.hpp"
#include "clash/scene/navigation.hpp"
#include "deck_creation.hpp"
#include "economy/town_building.hpp"
#include "enemy_towns.hpp"
#include "engine/core/scenes.hpp"
#include "engine/design/register.hpp"
#include "engine/scenery/camera.hpp"
#include "fight_preparation.hpp"
#include "fight_rewards.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/messaging_service.hpp"
#include "kingdom_map/map/town_spot.hpp"
#include "league_player_view.hpp"
#include "match_handler.hpp"
#include "match_progress.hpp"
#include "match_reporter.hpp"
#include "matchmaking_screen.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/chests/experience_bonus.hpp"
#include "military/league/league_design_settings.hpp"
#include "military/league/league_service.hpp"
#include "military/records/military_data.hpp"
#include "military/services/battle_experience.hpp"
#include "military/services/military_service.hpp"
#include "opponent_search.hpp"
#include "profile/alias.hpp"
#include "rigged_fights.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/conditions/condition.hpp"
#include "shell/sound_service.hpp"
#include "shell/views/common_popups.hpp"
#include "shell/views/views.hpp"
#include "shop/rewards.hpp"
#include "toolkit/pictures/player_picture.hpp"

void clash::matchmaking::Register(engine::Design& design) {
    using namespace SFL;
    using namespace SFL::Clashes::Matchmaking;
    design.Register<RiggedFightTemplates>();
    design.Register<DeckCreationInstaller, InitializeClash>();
    design.Register<ClashStarter, EnemyTownFightStarter, EnemyTownToken>();
    // Kept apart from the rest because these types serve development only. The installer, for
    // example, binds a service that Bind already provides in the normal game.
    design.RegisterForDevelopment<ReactivateEnemyTownUnlessCondition, RiggedFightCreationInstaller,
                                  DeckCreationSceneLoader>();
    design.Register<MatchmakingScreenOpener, MatchmakingScreenHandler, MatchSearchTimer,
                    MatchmakingOpponentFoundAdjuster, MatchmakingScreenRobotView, LeaguePlayerView, OwnLeagueCard>();
}

void clash::matchmaking::Bind(engine::Container& base) {
    using namespace SFL;
    using namespace SFL::Clashes::Matchmaking;
    // RiggedFightService takes the templates in its constructor, so they must be bound too. The
    // text has to match the name of the asset.
    base.Asset<RiggedFightTemplates>("RiggedFightTemplates");

    // Several of these depend on one another: MatchReporter, for instance, takes the
    // MatchProgressHandler and subscribes to its event for abandoned matches.
    BindAll<RiggedFightService, FightPreparation, OpponentSearch, Data::MatchProgressHandler, MatchReporter,
            WinRecorder, AliasNeededSignal>(base);
    // Bound with its interface, since the screen and its views ask for IMatchHandler and do not
    // know the class behind it. The reward service below follows the same pattern.
    base.Single<MatchHandler, IMatchHandler>();
    base.Single<Clashes::FightRewardService, Clashes::IFightRewardService>();
    base.Single<EnemyTownDefeatedChecker>();
}
