/*
 * Takes the player from the first screen to the next scene. checkInit demands a connection, counts
 * the attempt and starts initialize, which loads the configuration, sets the server's address from
 * it, syncs the clock, logs in and loads the save game. A step that fails ends the routine with a
 * view, and TryAgain begins again from the top. A configuration, login or save game that an
 * earlier attempt obtained is kept, while the clock is synced anew. After the last step
 * continueToBase replaces this scene.
 */
#include "initialization_service.hpp"

#include "backend/accounts/player_authenticator.hpp"
#include "backend/connection.hpp"
#include "backend/save/save_game_loader.hpp"
#include "backend/time_sync_service.hpp"
#include "engine/core/verbose.hpp"
#include "entry.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_loader.hpp"
#include "foundation/config/player_sections.hpp"
#include "foundation/config/version.hpp"
#include "foundation/text_tools.hpp"
#include "shell/texts/localizer.hpp"

using namespace engine;

static const char* trueOrFalse(bool value) { return value ? "True" : "False"; }

void InitializationService::Construct(Connection& connection, ConfigLoader& config, RequestHandler& requests,
                                      TimeSyncService& clock, SocialUser& social, PlayerAuthenticator& login,
                                      SaveGameLoader& saveGame, Scenes& scenes, const ApplicationSettings& settings) {
    _connection = &connection;
    _config = &config;
    _requests = &requests;
    _clock = &clock;
    _social = &social;
    _login = &login;
    _saveGame = &saveGame;
    _scenes = &scenes;
    _settings = &settings;
    // Only these events set the two flags, so the subscriptions must exist before the first load
    // begins.
    Keep(config.OnLoadFinished.Subscribe([this](const Config&) { _hasConfig = true; }));
    Keep(saveGame.OnLoadSuccess.Subscribe([this] { _hasSaveGame = true; }));
}

// Does nothing while loadingConfigView is shown, since initialize is then still at work and a
// second one would run beside it.
void InitializationService::TryAgain() {
    if (_shown == noConnectionView && !_connection->IsConnected()) _reconnectButton->Refuse();
    else if (_shown != loadingConfigView) checkInit();
}

void InitializationService::Upgrade() {
    _config->Upgrade();
    // This class holds no Application, but each StatusView can quit the game.
    pleaseUpgradeView->CloseApp();
}

void InitializationService::checkInit() {
    LogInfo("checkInit");
    if (!_connection->IsConnected()) return show(noConnectionView);
    // Attempts without a connection have returned above and are not counted, so they use up no
    // step of _testing.
    LogInfo(Format("_triesCount {0}", ++_triesCount));
    LogInfo("initialize");
    show(loadingConfigView);
    Start(initialize());
}

Routine InitializationService::initialize() {
    LogInfo("loadConfig");
    if (!_hasConfig) _config->Load();
    while (_config->IsLoading()) co_await NextFrame();
    // Asked before _hasConfig is checked, so that an outdated game leads to the upgrade view
    // whether or not a configuration has arrived.
    if (_config->AppNeedsUpgrade()) {
        LogWarning("Game Upgrade Needed");
        co_return show(pleaseUpgradeView);
    }
    if (!passes(Step::Config, _hasConfig))
        co_return _config->ServerNeedsUpgrade() ? showMaintenance("start.olderServer") : show(tryAgainView);

    const auto& servers = _config->Config().backendConfig;
    const ServerConfig& server = _settings->CheatsEnabled ? servers.stagingConfig : servers.liveConfig;
    LogInfo("Config Loaded");
    LogInfo("ServerConfig " + server.serverUrl);
    // The address comes from the configuration, so this must follow the first step and precede the
    // requests to that server.
    _requests->InitializeServer(server.serverUrl, server.serverPort);
    _clock->SyncTime();
    while (_clock->IsSyncing) co_await NextFrame();
    if (!passes(Step::Clock, _clock->IsSynced())) co_return showMaintenance();

    LogInfo("Time Synced");
    LogInfo(
        Format("checkStartLogin | _authenticationRoutine False | _playerAuthenticator.WrongCredentials {0} | "
               "_backendUser.IsInitialized {1}",
               trueOrFalse(_login->HasWrongCredentials()), trueOrFalse(_login->IsLoggedIn())));
    LogInfo(Format("checkStartLogin | SocialBackendUserChecked {0}", trueOrFalse(_social->SocialBackendUserChecked)));
    while (!_social->SocialBackendUserChecked) co_await NextFrame();
    if (!_login->IsLoggedIn()) {
        Routine login = _login->Login();
        co_await login;
    }
    // Must come before the general check, which would show maintenance to a player who needs the
    // offer of a new account.
    if (_login->HasWrongCredentials()) co_return show(wrongCredentialsView);
    if (!passes(Step::Login, _login->IsLoggedIn()))
        co_return showMaintenance(_login->IsServerFull() ? "start.serverFull" : "start.maintenance");

    LogInfo(Format("checkLoadSaveData | _remoteSaveLoadService.IsLoaded {0}", trueOrFalse(_hasSaveGame)));
    LogInfo(Format("Check Load Data | BackendUserDifferenceHandled {0} | _loginSucceeded {1}",
                   trueOrFalse(_social->BackendUserDifferenceHandled), trueOrFalse(_login->IsLoggedIn())));
    while (!_social->BackendUserDifferenceHandled) co_await NextFrame();
    if (!_hasSaveGame) {
        LogInfo("initLoadSaveData()");
        Routine loading = _saveGame->Load();
        co_await loading;
    }
    // WrongCredentialsView asks the loader itself and then speaks of a damaged save instead of
    // wrong credentials.
    if (_saveGame->IsSaveDamaged()) co_return show(wrongCredentialsView);
    if (!passes(Step::SaveGame, _hasSaveGame)) co_return showMaintenance();

    continueToBase();
}

// The step's number is the index into both tables, so they must keep the order of Step: Clock is 2
// and finds "clock" and "Time Sync Error".
bool InitializationService::passes(Step step, bool hasSucceeded) {
    static constexpr const char* names[] = {"", "configuration", "clock", "log-in", "save game"};
    static constexpr const char* failures[] = {"", "Config Load Error", "Time Sync Error", "login failed error",
                                               "game load error"};
    // With _testing, attempt 2 fails at Clock even if the sync succeeded; attempt 5 matches no
    // step and can pass them all.
    const bool goesOn = hasSucceeded && !(_testing && _triesCount == int(step));
    LogStage(names[int(step)] + std::string(goesOn ? "" : " failed"));
    if (!goesOn) LogWarning(failures[int(step)]);
    return goesOn;
}

void InitializationService::continueToBase() {
    LogInfo("loadSaveData _localizer.IsReady True");
    LogInfo("continueToBase");
    _connection->StartInternetConnectionChecks();
    _connection->StartServerReachableChecks();
    _clock->AutoResync = true;
    ReplaceScene(*_scenes, Owner().Name, _nextScene);
}

void InitializationService::showMaintenance(const char* sentence) {
    // Set each time, as the popup may still hold the sentence of an earlier failure.
    _maintenancePopup->Say({sentence});
    show(_maintenancePopup);
}

void InitializationService::show(const View& view) {
    // Only the view shown last is hidden, so the others must begin switched off.
    if (_shown) _shown->Hide();
    (_shown = view)->Show();
}
