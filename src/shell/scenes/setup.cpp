/*
 * Makes the scene views, conditions and buttons known to a design, and binds the services that
 * load scenes, follow the game's status and start the game.
 */
#include "setup.hpp"

#include "backend/save/data_save_handler.hpp"
#include "base_handler.hpp"
#include "engine/core/scenes.hpp"
#include "engine/design/register.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/config_loader.hpp"
#include "foundation/config/config_version_checker.hpp"
#include "foundation/config/version.hpp"
#include "game_status.hpp"
#include "kingdom_navigation.hpp"
#include "loading_screen.hpp"
#include "navigation.hpp"
#include "scene_conditions.hpp"
#include "scene_loader_button.hpp"
#include "shell/start/entry.hpp"
#include "shell/views/back_actions.hpp"

void shell::scenes::Register(engine::Design& design) {
    design.Register<BaseHandler, LoadingScreenViewModel>();
    design.Register<SceneLoadedCondition>();
    design.RegisterForDevelopment<GeneralSceneLoaderButton, GameStartedCondition, GeneralSceneLoadedCondition,
                                  GeneralSceneLoadingCondition>();
}

void shell::scenes::Bind(engine::Container& base) {
    // SceneLoadingService takes this repository and the next in its constructor and writes its
    // state into their data, so readers must get the same instances to see the loading progress.
    base.Single<LoadedScenesDataRepository>();
    base.Single<LoadingSceneDataRepository>();
    base.Single<SceneLoadingService>();
    // Bound with its interface, so that other code can ask for IKingdomNavigation without knowing
    // the handler.
    base.Single<KingdomNavigationHandler, IKingdomNavigation>();
    base.Single<GameStatusHandler>();
    base.Single<GameStartService>();
    base.Single<ConfigVersionChecker>();
}
