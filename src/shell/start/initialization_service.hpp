#pragma once
#include "shell/application_settings.hpp"
#include "status_views.hpp"

namespace engine {
class Scenes;
}
class ConfigLoader;
class Connection;
class PlayerAuthenticator;
class RequestHandler;
class TimeSyncService;
struct SocialUser;

// Prepares the game in steps: configuration, clock, account, save game. If a step fails, one of the views shows it.
class InitializationService : public engine::Component {
public:
    void Construct(Connection& connection, ConfigLoader& config, RequestHandler& requests, TimeSyncService& clock,
                   SocialUser& social, PlayerAuthenticator& login, SaveGameLoader& saveGame, engine::Scenes& scenes,
                   const ApplicationSettings& settings);

    void TryAgain();
    void Upgrade();

private:
    using View = engine::Ref<StatusView>;
    enum class Step { None, Config, Clock, Login, SaveGame };

    void OnStart() override { checkInit(); }
    void checkInit();
    engine::Routine initialize();
    bool passes(Step step, bool hasSucceeded);
    void continueToBase();
    void showMaintenance(const char* sentence = "start.maintenance");
    void show(const View& view);

    Connection* _connection = nullptr;
    ConfigLoader* _config = nullptr;
    RequestHandler* _requests = nullptr;
    TimeSyncService* _clock = nullptr;
    SocialUser* _social = nullptr;
    PlayerAuthenticator* _login = nullptr;
    SaveGameLoader* _saveGame = nullptr;
    engine::Scenes* _scenes = nullptr;
    const ApplicationSettings* _settings = nullptr;

    View loadingConfigView, noConnectionView, tryAgainView, pleaseUpgradeView, wrongCredentialsView, _maintenancePopup;
    engine::Ref<engine::Button> _reconnectButton;
    std::string _nextScene = "Base";
    // Makes the first attempt fail at the first step, the second attempt at the second step, and so on.
    bool _testing = false;

    View _shown;
    int _triesCount = 0;
    bool _hasConfig = false, _hasSaveGame = false;
    DESCRIBE(InitializationService,
             (loadingConfigView, noConnectionView, tryAgainView, pleaseUpgradeView, wrongCredentialsView,
              _maintenancePopup, _reconnectButton, _nextScene, _testing, TryAgain, Upgrade))
};
