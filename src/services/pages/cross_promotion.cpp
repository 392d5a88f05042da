#include "cross_promotion.hpp"

#include <boost/describe/enum_from_string.hpp>
#include <charconv>
#include <sstream>

#include "engine/core/application.hpp"
#include "engine/core/characters.hpp"
#include "engine/net/http.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/platform/html.hpp"
#include "engine/records/date_time.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/hashes.hpp"
#include "engine/records/preferences.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/language_helper.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/text_tools.hpp"
#include "shell/views/back_actions.hpp"

namespace Quillop::Modules {

using engine::LogInfo;

static constexpr auto installsKey = "CrosspromoInstalls";
static constexpr std::size_t maxPendingInstalls = 50;

struct CrossPromotionInstalls {
    std::vector<Modules::CrossPromotionInstallData> CrossPromotionInstallData;
    DESCRIBE(CrossPromotionInstalls, (CrossPromotionInstallData))
};

AppStoreObject OsAndStoreHelper::AppStore(const engine::DeviceInfo& device) {
    return device.Model.find("Amazon") == std::string::npos ? GoogleStore : AmazonStore;
}

std::string CrossPromotionGameData::ToJsonString() const {
    return '{' +
           Format(R"("pure_game":{0},"customReward":"{1}","lang":"{2}","os":"{3}","store":"{4}","userId":{5})",
                  std::to_string(GameId), std::to_string(CustomReward), Lang, OS, Store, std::to_string(UserId)) +
           '}';
}

void CrossPromotion2Module::Construct(const WhatsUpPlugin& apps, const QuillopConfig& config,
                                      const engine::DeviceInfo& device, engine::Preferences& preferences,
                                      engine::HttpClient& http, engine::Application& application,
                                      BackActionService& backActions) {
    _whatsUpPlugin = &apps;
    _config = &config;
    _device = &device;
    _preferences = &preferences;
    _http = &http;
    _backActions = &backActions;
    Keep(application.OnPaused.Subscribe({this, &CrossPromotion2Module::onPaused}));
}

void CrossPromotion2Module::SetGameData(int userId, int gameId, int customReward) {
    _gameData = {.GameId = gameId,
                 .UserId = userId,
                 .CustomReward = customReward,
                 .Lang = engine::ToLower(QuillopLanguageHelper::GetLanguageCode(_device->Language)),
                 .OS = OsAndStoreHelper::OS,
                 .Store = OsAndStoreHelper::AppStore(*_device).Name};
    checkForInstalls();
}

void CrossPromotion2Module::Open() {
    if (!_gameData) throw std::logic_error("the cross-promotion needs SetGameData before it is opened");
    removeWebView();
    _webView = &_webViewPrefab.Create(Owner());
    _webView->OnLoadBegin.Add(
        [](const std::string& address) { LogInfo("CrossPromotion2Module.OnLoadBegin loadingUrl:" + address); });
    _webView->OnLoadComplete.Add([](bool isLoaded, const std::string& error) {
        LogInfo(
            Format("CrossPromotion2Module.OnLoadComplete success:{0} error:{1}", isLoaded ? "True" : "False", error));
    });
    _webView->OnScriptFinished.Add(
        [](const std::string& result) { LogInfo("CrossPromotion2Module.OnEvalJavaScriptFinished result: " + result); });
    _webView->OnMessage.Add({this, &CrossPromotion2Module::onReceivedMessage});
    _webView->OnShouldClose.Add({this, &CrossPromotion2Module::removeWebView});
    // The back key also closes pages that have no link for it.
    _back = _backActions->HoldInFront({this, &CrossPromotion2Module::Close});

    _webView->OpensLinksOutside = true;
    _webView->SetInsets({});
    _webView->Show(0);
    _webView->Load(_config->crossPromotionUrl +
                   "promo/index.html?crossPromoData=" + engine::EscapeForUrl(_gameData->ToJsonString()) +
                   "&no-cache=" + std::to_string(engine::DateTime::Now().Ticks()));
    EventOpen();
    checkForInstalls();
}

void CrossPromotion2Module::Close() {
    checkForInstalls();
    removeWebView();
    EventClose();
}

void CrossPromotion2Module::removeWebView() {
    _back.End();
    if (_webView) _webView->Owner().Destroy();
}

void CrossPromotion2Module::onPaused(bool isPaused) {
    LogInfo(std::string("CrossPromotion2Module is ") + (isPaused ? "paused" : "resumed"));
    if (!isPaused) checkForInstalls();
}

void CrossPromotion2Module::onReceivedMessage(const engine::PageMessage& message) {
    CrossPromotionAction action;
    if (!boost::describe::enum_from_string(message.Path.c_str(), action)) return;
    LogInfo("OnReceivedMessage " + message.Path);

    const auto argument = [&](const char* name) {
        const auto found = message.Arguments.find(name);
        return found == message.Arguments.end() ? "" : engine::UnescapeFromUrl(found->second);
    };
    Install install{0, argument("packageName")};
    const std::string target = argument("targetGameId");
    const bool hasTarget =
        std::from_chars(target.data(), target.data() + target.size(), install.GameId).ec == std::errc();

    switch (action) {
        case CrossPromotionAction::Close:
            return Close();
        case CrossPromotionAction::GetInstalledApps:
            return tellInstalledApps(argument("data"));
        case CrossPromotionAction::InstallApp:
            if (hasTarget) addInstall(install);
            return _device->Open(argument("url"));
        case CrossPromotionAction::InstallRegistered:
            if (hasTarget) registerInstall(install);
            return;
        case CrossPromotionAction::LaunchApp:
            if (_whatsUpPlugin->IsAppInstalled(install.PackageName))
                return _whatsUpPlugin->LaunchApp(install.PackageName);
            return _device->Open(argument("url"));
        case CrossPromotionAction::Log:
            return LogInfo("CrossPromotionAction.Log : " + argument("message"));
        case CrossPromotionAction::NavigateToURL:
            return _device->Open(argument("url"));
        case CrossPromotionAction::PageChanged:
            if (CrossPromotionPage page; boost::describe::enum_from_string(argument("page").c_str(), page))
                EventPageChanged(page);
            return;
    }
}

void CrossPromotion2Module::tellInstalledApps(const std::string& packageIds) {
    std::string installed;
    std::istringstream list(packageIds);
    for (std::string id; std::getline(list, id, ',');)
        if (_whatsUpPlugin->IsAppInstalled(id)) installed += (installed.empty() ? "" : ",") + id;
    if (_webView) _webView->EvaluateScript("setInstalledApps('" + installed + "')");
}

void CrossPromotion2Module::addInstall(Install install) {
    std::vector<Install> installs = loadInstalls();
    if (std::ranges::count(installs, install) > 0) return;
    if (installs.size() >= maxPendingInstalls) installs.erase(installs.begin());
    install.Hash = hashOf(install.GameId);
    installs.push_back(std::move(install));
    storeInstalls(installs);
}

void CrossPromotion2Module::checkForInstalls() {
    if (!_isRegistered || !_gameData) return;
    for (const Install& install : loadInstalls())
        if (_whatsUpPlugin->IsAppInstalled(install.PackageName) && install.Hash == hashOf(install.GameId))
            report(install);
}

void CrossPromotion2Module::report(const Install& install) {
    const std::string form = Format("mode=registerinstall&userId={0}&gameId={1}&targetId={2}&lang={3}&hash={4}",
                                    std::to_string(_gameData->UserId), std::to_string(_gameData->GameId),
                                    std::to_string(install.GameId), _gameData->Lang, install.Hash);
    const auto onAnswer = [self = engine::Ref(this), install](const engine::HttpAnswer& answer) {
        const bool isAccepted =
            answer.Body == R"({"status":"OK"})" || answer.Body == R"({"status":"ALREADY_INSTALLED"})";
        // If the same installation was reported twice at the same time, only the first answer counts.
        if (self && isAccepted && std::ranges::count(self->loadInstalls(), install) > 0) self->registerInstall(install);
    };
    _http->Send({_config->crossPromotionUrl + "crosspromo",
                 "POST",
                 form,
                 {{"Content-Type", "application/x-www-form-urlencoded"}}},
                onAnswer);
}

void CrossPromotion2Module::registerInstall(const Install& install) {
    std::vector<Install> installs = loadInstalls();
    std::erase(installs, install);
    storeInstalls(installs);
    if (_webView) _webView->EvaluateScript("onInstallRegistered('" + std::to_string(install.GameId) + "')");
    EventInstallRegistered(install.GameId);
}

std::string CrossPromotion2Module::hashOf(int targetGameId) const {
    const std::string numbers =
        std::to_string(_gameData->UserId) + std::to_string(_gameData->GameId) + std::to_string(targetGameId);
    return engine::ToHex(HashOf(numbers + _config->crossPromotionSecret, engine::Hash::Sha1));
}

std::vector<CrossPromotionInstallData> CrossPromotion2Module::loadInstalls() const try {
    return engine::FromJson<CrossPromotionInstalls>(_preferences->GetText(installsKey, "{}")).CrossPromotionInstallData;
} catch (const engine::JsonError&) {
    return {};
}

void CrossPromotion2Module::storeInstalls(const std::vector<Install>& installs) {
    _preferences->SetText(installsKey, engine::ToJson(CrossPromotionInstalls{installs}));
    _preferences->Flush();
}

}
