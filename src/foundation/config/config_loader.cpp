#include "config_loader.hpp"

#include "engine/platform/device_info.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/player_sections.hpp"
#include "foundation/config/version.hpp"
#include "foundation/quillop_backend.hpp"
#include "foundation/quillop_config.hpp"
#include "meta_info.hpp"

using engine::Callback;
using engine::LogInfo;

template class FileRepository<Config>;

ConfigRepository::ConfigRepository(const engine::Files& files, const QuillopConfig& settings)
    : FileRepository(files, "file.json"), _settings(settings) {}
ConfigRepository::~ConfigRepository() = default;

const Config& ConfigRepository::Document() {
    if (_document) return *_document;
    Config document = Load();
    // The address is never stored: the game's own server has another port at each start.
    if (!_settings.backendUrl.empty()) {
        const ServerConfig inUse{_settings.backendUrl, -1, "", _settings.backendUrl, 0};
        document.backendConfig = {inUse, inUse};
    }
    _document = std::make_unique<const Config>(std::move(document));
    return *_document;
}

void ConfigRepository::Save(const Config& config) {
    FileRepository::Save(config);
    _document.reset();
}

void ConfigRepository::SetCurrentConfigVersion(Version version) {
    _current = version;
    OnCurrentConfigVersionChanged();
}

void ConfigRepository::SetMaxConfigVersion(Version version) {
    _max = version;
    OnMaxConfigVersionChanged();
}

static bool isActive(const std::string& meta) {
    return engine::Json::Parse(meta).Kind != engine::Json::Null && engine::FromJson<QuillopMetaInfo>(meta).active;
}

static ConfigLoadService::Versions createActiveVersionsList(const std::string& list) {
    ConfigLoadService::Versions versions;
    for (const QuillopMetaInfo& meta : engine::FromJson<std::vector<QuillopMetaInfo>>(list))
        if (meta.active) versions.push_back(Version::FromString(meta.version));
    return versions;
}

// Sends a request and parses its answer. Ends in one of the two callbacks.
template <class T>
static void request(const auto& ask, T (*parse)(const std::string&), const char* problem, Callback<T> onParsed,
                    Callback<> onFailure) {
    const auto fail = [=] {
        engine::LogError(problem);
        onFailure();
    };
    const auto onResult = [=](const std::string& answer) {
        T value{};
        if (engine::Guard(typeid(ConfigLoadService), [&] { value = parse(answer); })) onParsed(value);
        else fail();
    };
    ask(onResult, [=](QuillopBackend::Failure) { fail(); });
}

ConfigLoadService::ConfigLoadService(QuillopBackend& content, const engine::DeviceInfo& device)
    : GameVersion(Version::FromString(device.GameVersion)), _content(content) {}

void ConfigLoadService::GetMetaInfo(Version version, Callback<bool> onIsActive, Callback<> onFailure) {
    const auto ask = [&](auto onResult, auto onError) { _content.GetMeta(version.ToString(), onResult, onError); };
    request(ask, isActive, "MetaInfo Error", onIsActive, onFailure);
}

void ConfigLoadService::GetVersionInfo(Callback<Versions> onActiveVersions, Callback<> onFailure) {
    const auto ask = [&](auto onResult, auto onError) { _content.GetVersions(onResult, onError); };
    request(ask, createActiveVersionsList, "Version Error", onActiveVersions, onFailure);
}

Version ConfigLoadService::ChooseActiveVersion(Versions versions) const {
    LogInfo("Active Versions");
    for (const Version& version : versions) LogInfo(version.ToString());
    std::ranges::sort(versions, std::greater());
    const auto isPlayable = [&](Version version) { return !NeedsGameUpdate(GameVersion, version); };
    const Version chosen = *std::find_if(versions.begin(), versions.end() - 1, isPlayable);
    LogInfo("Chose " + chosen.ToString());
    return chosen;
}

// Major and minor are compared separately: game 2.0 cannot play configuration 1.5.
bool ConfigLoadService::NeedsGameUpdate(Version game, Version config) {
    return game.major < config.major || game.minor < config.minor;
}

ConfigLoader::ConfigLoader(ConfigLoadService& service, QuillopBackend& content, ConfigRepository& repository)
    : _service(service), _content(content), _repository(repository) {
    LogInfo("ConfigLoader awake");
}

void ConfigLoader::Load() {
    if (std::exchange(_isLoading, true)) return;
    if (!_repository.HasFile()) return loadFresh("No Repository File");
    const std::optional<Version> stored = storedVersion();
    if (!stored || !IsPlayable(Config())) return loadFresh("Corrupt Repository File");
    _service.GetMetaInfo(*stored, {this, &ConfigLoader::onStoredIsActive}, {this, &ConfigLoader::fail});
}

void ConfigLoader::Upgrade() const { _content.OpenMarket(); }

std::optional<Version> ConfigLoader::storedVersion() const try {
    return Config().configVersion;
} catch (const std::exception& error) {
    engine::LogWarning(error.what());
    return {};
}

bool ConfigLoader::IsPlayable(const ::Config& config) const {
    std::vector<std::string> mistakes = {"it cannot be checked"};
    engine::Guard(typeid(*this), [&] {
        std::vector<std::string> found = CheckConfig(config);
        mistakes = found.empty() && FurtherCheck ? FurtherCheck(config) : found;
    });
    if (!config.configVersion) mistakes.push_back("it has no version");
    if (!mistakes.empty()) engine::LogError("The configuration cannot be played: " + mistakes.front());
    return mistakes.empty();
}

void ConfigLoader::onStoredIsActive(bool isActive) {
    if (!isActive) return loadFresh("Config Is Not Active");
    LogInfo("Config Is Active - Do Nothing");
    _service.GetVersionInfo({this, &ConfigLoader::keepOrReplaceStored}, {this, &ConfigLoader::fail});
}

void ConfigLoader::keepOrReplaceStored(const Versions& active) {
    if (active.empty()) return fail();
    _repository.SetMaxConfigVersion(_service.ChooseMaxVersion(active));
    const Version chosen = _service.ChooseActiveVersion(active);
    if (chosen != storedVersion()) return download(chosen);
    takeAsCurrent(chosen);
    finish();
}

void ConfigLoader::loadFresh(const std::string& reason) {
    LogInfo(reason + " - Load Fresh");
    LogInfo("Load New Active Version");
    _service.GetVersionInfo({this, &ConfigLoader::chooseFresh}, {this, &ConfigLoader::fail});
}

void ConfigLoader::chooseFresh(const Versions& active) {
    if (active.empty()) return fail();
    const Version chosen = _service.ChooseActiveVersion(active);
    _repository.SetMaxConfigVersion(chosen);
    download(chosen);
}

void ConfigLoader::download(Version version) {
    takeAsCurrent(version);
    LogInfo("Load Config Version " + version.ToString());
    if (!_service.NeedsGameUpdate(_service.GameVersion, version))
        return _content.GetConfig(version.ToString(), {this, &ConfigLoader::store}, {this, &ConfigLoader::fail});
    _appNeedsUpgrade = true;
    _isLoading = false;
    OnUpgradeNeeded();
}

void ConfigLoader::store(const std::string& text) {
    ::Config config;
    if (!engine::Guard(typeid(*this), [&] { config = ::Config::FromJson(text); }) || !IsPlayable(config)) return fail();
    if (!engine::Guard(typeid(*this), [&] { _repository.Save(config); })) return fail();
    _hasDownloaded = true;
    finish();
}

void ConfigLoader::takeAsCurrent(Version version) {
    _repository.SetCurrentConfigVersion(version);
    OnVersion(version);
}

void ConfigLoader::finish() {
    _content.StopRequests();
    _isLoading = false;
    OnLoadFinished(Config());
}

void ConfigLoader::fail() {
    _isLoading = false;
    OnError();
}
