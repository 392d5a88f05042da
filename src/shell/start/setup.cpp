/*
 * Registers the components that appear during the start or watch the connection, clock and
 * accounts, and binds the services for restart, scene failure and language.
 */
#include "setup.hpp"

#include "backend/accounts/player_authenticator.hpp"
#include "backend/connection.hpp"
#include "backend/save/save_game_loader.hpp"
#include "backend/time_sync_service.hpp"
#include "device_settings.hpp"
#include "engine/core/application.hpp"
#include "engine/core/container.hpp"
#include "engine/core/input.hpp"
#include "engine/design/register.hpp"
#include "engine/net/http.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "entry.hpp"
#include "foundation/config/config_loader.hpp"
#include "foundation/config/version.hpp"
#include "foundation/messaging_service.hpp"
#include "foundation/quillop_backend.hpp"
#include "foundation/quillop_config.hpp"
#include "initialization_service.hpp"
#include "shell/texts/chosen_language.hpp"
#include "shell/texts/localize.hpp"
#include "shell/texts/translation_module.hpp"
#include "watching_views.hpp"

void shell::start::Register(engine::Design& design) {
    design.Register<SplashscreenSceneLoader, FramerateAdjuster, ScreenTimeout, RestartButton, InitializationService>();
    design.Register<StatusView, WrongCredentialsView, StartFailureView, VersionLine>();
    // Lets a design leave out the sentence. Say writes through _sentence, so it may be called only
    // on views that have one, such as the maintenance popup.
    design.MayLack<StatusView>({"_sentence"});
    design.Register<SyncTimeView, SaveSyncOverlay, ConnectionView>();
    // Both popups watch the same kind of handler: the first its IsAsking, the second its
    // HasFailed.
    design.Register<SocialSaveAccountChangeUserPopup, SocialSaveAccountFailedPopup>();
}

void shell::start::Bind(engine::Container& application) {
    // The container must also provide Scenes and a MessagingService, which this constructor and
    // the next one take.
    application.Single<RestartService, IRestartService>();
    application.Single<SceneFailureHandler>();
    application.Single<ChosenLanguage>();
    application.Single<TranslationModule>();
}
