/*
 * Registers the components of the start with a design, and binds the services that restart the
 * game or react to a scene that failed.
 */
#include "engine/design/register.hpp"
#include "backend/accounts/player_authenticator.hpp"
#include "backend/connection.hpp"
#include "backend/save/save_game_loader.hpp"
#include "backend/time_sync_service.hpp"
#include "device_settings.hpp"
#include "engine/core/application.hpp"
#include "engine/core/input.hpp"
#include "entry.hpp"
#include "foundation/config/config_loader.hpp"
#include "foundation/messaging_service.hpp"
#include "initialization_service.hpp"
#include "shell/setup.hpp"
#include "shell/texts/localize.hpp"
#include "watching_views.hpp"

void RegisterStart(engine::Design& design) {
    design.Register<SplashscreenSceneLoader, FramerateAdjuster, ScreenTimeout, RestartButton, InitializationService>();
    design.Register<StatusView, WrongCredentialsView, StartFailureView, VersionLine>();
    design.Register<SyncTimeView, SaveSyncOverlay, ConnectionView, SocialSaveAccountChangeUserPopup>();
}

void BindRestart(engine::Container& application) {
    // RestartButton and WrongCredentialsView ask for the interface, not for this class.
    application.Single<RestartService, IRestartService>();
    // It subscribes to the failures of scenes in its constructor, so it notices only those that
    // happen after it has been built.
    application.Single<SceneFailureHandler>();
}
