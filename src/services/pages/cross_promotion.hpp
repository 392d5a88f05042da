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

// Finds and starts the other games on the device.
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

// The platform and the store under which the publisher's services know this edition.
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

// What the page of the other games learns about this one.
struct CrossPromotionGameData {
    int GameId = 0, UserId = 0, CustomReward = 0;
    std::string Lang, OS, Store;

    std::string ToJsonString() const;
};

// A game whose store page the player was sent to.
struct CrossPromotionInstallData {
    int GameId = 0;
    std::string PackageName;
    std::string Hash = {};  // binds it to the user

    bool operator==(const CrossPromotionInstallData& other) const {
        return GameId == other.GameId && PackageName == other.PackageName;
    }
    DESCRIBE(CrossPromotionInstallData, (GameId, PackageName, Hash))
};

// Shows the page of the publisher's other games, and reports those that the player installs from there. Register it
// with the ModuleManager, give it the game data, and open it.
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
    engine::Event<int> EventInstallRegistered;  // the number of the installed game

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
