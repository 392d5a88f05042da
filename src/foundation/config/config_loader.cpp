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

std::optional<Version> ConfigLoadService::ChooseActiveVersion(Versions versions) const {
    LogInfo("Active Versions");
    for (const Version& version : versions) LogInfo(version.ToString());
    std::erase_if(versions, [this](Version version) { return std::ranges::count(Refused, version) > 0; });
    if (versions.empty()) return {};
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
    _service.Refused.clear();
    _cause = _outdated = Outdated::None;
    if (!_repository.HasFile()) return loadFresh("No Repository File");
    _stored = storedVersion();
    if (!_stored) return loadFresh("Corrupt Repository File");
    _service.GetMetaInfo(*_stored, {this, &ConfigLoader::onStoredIsActive}, {this, &ConfigLoader::fail});
}

void ConfigLoader::Upgrade() const { _content.OpenMarket(); }

std::optional<Version> ConfigLoader::storedVersion() const try {
    return IsPlayable(Config()) ? Config().configVersion : std::nullopt;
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
    _service.GetVersionInfo({this, &ConfigLoader::onActiveVersions}, {this, &ConfigLoader::fail});
}

void ConfigLoader::loadFresh(const std::string& reason) {
    _stored.reset();
    LogInfo(reason + " - Load Fresh");
    LogInfo("Load New Active Version");
    _service.GetVersionInfo({this, &ConfigLoader::onActiveVersions}, {this, &ConfigLoader::fail});
}

void ConfigLoader::onActiveVersions(const Versions& active) {
    if (_stored && !active.empty()) _repository.SetMaxConfigVersion(_service.ChooseMaxVersion(active));
    choose(active);
}

void ConfigLoader::choose(const Versions& active) {
    const std::optional<Version> chosen = _service.ChooseActiveVersion(active);
    if (!chosen) return keepStored();
    if (!_stored) _repository.SetMaxConfigVersion(*chosen);
    if (chosen != _stored) return download(*chosen, active);
    takeAsCurrent(*chosen);
    finish();
}

void ConfigLoader::download(Version version, const Versions& active) {
    takeAsCurrent(version);
    LogInfo("Load Config Version " + version.ToString());
    if (_service.NeedsGameUpdate(_service.GameVersion, version)) {
        // So far only the disk was in the way, and an update of the game would not change that.
        if (_cause == Outdated::None && !_service.Refused.empty()) return refuse(version, Outdated::None, active);
        return giveUp(std::max(_cause, olderSide(version)));
    }
    const auto onResult = [=, this](const std::string& text) { store(text, version, active); };
    _content.GetConfig(version.ToString(), onResult, {this, &ConfigLoader::fail});
}

void ConfigLoader::store(const std::string& text, Version version, const Versions& active) {
    if (!engine::Guard(typeid(*this), [&] { engine::Json::Parse(text); })) return fail();
    ::Config config;
    try {
        config = ::Config::FromJson(text);
    } catch (const std::exception& error) {
        // It names something that only another version of the game knows.
        engine::LogError(std::string("The configuration cannot be read: ") + error.what());
        return refuse(version, olderSide(version), active);
    }
    if (!IsPlayable(config)) return refuse(version, Outdated::Server, active);
    if (!engine::Guard(typeid(*this), [&] { _repository.Save(config); }))
        return refuse(version, Outdated::None, active);
    _hasDownloaded = true;
    finish();
}

void ConfigLoader::refuse(Version version, Outdated cause, const Versions& active) {
    engine::LogWarning("Configuration " + version.ToString() + " is left out");
    _cause = std::max(_cause, cause);
    _service.Refused.push_back(version);
    choose(active);
}

// The server has no version that this game can play and store. So one that is no longer active is better than none.
void ConfigLoader::keepStored() {
    const std::optional<Version> stored = _repository.HasFile() ? storedVersion() : std::nullopt;
    if (!stored) return giveUp(_cause);
    engine::LogWarning("The stored configuration " + stored->ToString() + " is kept");
    takeAsCurrent(*stored);
    finish();
}

ConfigLoader::Outdated ConfigLoader::olderSide(Version config) const {
    const Version& game = _service.GameVersion;
    const bool isGameAhead = std::pair(game.major, game.minor) > std::pair(config.major, config.minor);
    return isGameAhead ? Outdated::Server : Outdated::Game;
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

void ConfigLoader::giveUp(Outdated cause) {
    _outdated = cause;
    _isLoading = false;
    AppNeedsUpgrade() ? OnUpgradeNeeded() : OnError();
}
