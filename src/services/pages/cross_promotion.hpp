#pragma once
#include <boost/describe/enum.hpp>

#include "engine/core/world.hpp"
#include "engine/platform/installed_apps.hpp"
#include "engine/platform/web_page.hpp"
#include "foundation/module_manager.hpp"

namespace engine {
class Application;
class DeviceInfo;
class HttpClient;
class Preferences;
}
class BackActionService;
struct QuillopConfig;

// Finds out which other games are installed on the device, and starts them.
class WhatsUpPlugin {
public:
    explicit WhatsUpPlugin(const engine::InstalledApps& apps) : _apps(apps) {}

    bool IsAppInstalled(const std::string& packageId) const { return _apps.IsInstalled(packageId); }
    void LaunchApp(const std::string& packageId) const { _apps.Launch(packageId); }

private:
    const engine::InstalledApps& _apps;
};

namespace Quillop::Modules {

struct AppStoreObject {
    const char *Name, *Url, *Scheme;
};

// The names of platforms and stores that the publisher's services use.
struct OsAndStoreHelper {
    static constexpr auto Android = "android", IOS = "ios", Windows = "windows";
    static constexpr AppStoreObject AmazonStore{"amazon", "https://www.amazon.com/gp/mas/dl/android", "amzn://"};
    static constexpr AppStoreObject AppleStore{"apple", "https://apps.apple.com/", "itms-apps://"};
    static constexpr AppStoreObject GoogleStore{"google", "https://play.google.com/store/apps/", "market://"};

    static constexpr auto OS = Android;
    static AppStoreObject AppStore(const engine::DeviceInfo& device);
};

BOOST_DEFINE_ENUM_CLASS(CrossPromotionAction, Close, GetInstalledApps, InstallApp, InstallRegistered, LaunchApp, Log,
                        NavigateToURL, PageChanged)
BOOST_DEFINE_ENUM_CLASS(CrossPromotionPage, Crosspromo, Games, Mobilenews)

// The data about this game and its player that the page with the other games gets.
struct CrossPromotionGameData {
    int GameId = 0, UserId = 0, CustomReward = 0;
    std::string Lang, OS, Store;

    std::string ToJsonString() const;
};

// A game whose page in the store the player has visited.
struct CrossPromotionInstallData {
    int GameId = 0;
    std::string PackageName;
    std::string Hash = {};  // calculated from the user's id, so that the data is only valid for this user

    bool operator==(const CrossPromotionInstallData& other) const {
        return GameId == other.GameId && PackageName == other.PackageName;
    }
    DESCRIBE(CrossPromotionInstallData, (GameId, PackageName, Hash))
};

// Shows the page with the publisher's other games, and reports the games that the player has installed from there.
// Register it with the ModuleManager first, then set the game data, and then open it.
class CrossPromotion2Module : public engine::Component, public IModule {
public:
    void Construct(const WhatsUpPlugin& apps, const QuillopConfig& config, const engine::DeviceInfo& device,
                   engine::Preferences& preferences, engine::HttpClient& http, engine::Application& application,
                   BackActionService& backActions);

    void OnRegister() override { _isRegistered = true; }
    void SetGameData(int userId, int gameId, int customReward);
    void Open();
    void Close();

    engine::Event<> EventOpen, EventClose;
    engine::Event<CrossPromotionPage> EventPageChanged;
    engine::Event<int> EventInstallRegistered;  // passes the id of the installed game

private:
    using Install = CrossPromotionInstallData;

    void removeWebView();
    void onPaused(bool isPaused);
    void onReceivedMessage(const engine::PageMessage& message);
    void tellInstalledApps(const std::string& packageIds);
    void addInstall(Install install);

    void checkForInstalls();
    void report(const Install& install);
    void registerInstall(const Install& install);
    std::string hashOf(int targetGameId) const;
    std::vector<Install> loadInstalls() const;
    void storeInstalls(const std::vector<Install>& installs);

    engine::Template<engine::WebPage> _webViewPrefab;

    const WhatsUpPlugin* _whatsUpPlugin = nullptr;
    const QuillopConfig* _config = nullptr;
    const engine::DeviceInfo* _device = nullptr;
    engine::Preferences* _preferences = nullptr;
    engine::HttpClient* _http = nullptr;
    BackActionService* _backActions = nullptr;
    bool _isRegistered = false;
    std::optional<CrossPromotionGameData> _gameData;
    engine::Ref<engine::WebPage> _webView;
    engine::Subscription _back;
    DESCRIBE(CrossPromotion2Module, (_webViewPrefab))
};

}
