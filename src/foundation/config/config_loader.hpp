#pragma once
#include "config.hpp"
#include "config_check.hpp"
#include "config_service.hpp"
#include "engine/core/event.hpp"
#include "foundation/encrypted_files.hpp"

namespace engine {
class DeviceInfo;
}
class QuillopBackend;
struct QuillopConfig;

// The configuration that the device has stored, and the versions that this run has settled on.
class ConfigRepository : public FileRepository<Config>, public IConfigSource {
public:
    ConfigRepository(const engine::Files& files, const QuillopConfig& settings)
        : FileRepository(files, "file.json"), _settings(settings) {}

    // What is played: read once, and once more after every Save. It holds the address of this run's server, so a tool
    // that saves or uploads a configuration takes Load instead.
    const Config& Document() override;
    void Save(const Config& config) override;

    const std::optional<Version>& CurrentConfigVersion() const { return _current; }
    const std::optional<Version>& MaxConfigVersion() const { return _max; }  // whose translations are fetched
    void SetCurrentConfigVersion(Version version);
    void SetMaxConfigVersion(Version version);
    engine::Event<> OnCurrentConfigVersionChanged, OnMaxConfigVersionChanged;  // also if it stays the same

private:
    const QuillopConfig& _settings;
    std::optional<Config> _document;
    std::optional<Version> _current, _max;
};

// Asks the content service which configurations may be played, and chooses among them.
class ConfigLoadService {
public:
    using Versions = std::vector<Version>;

    ConfigLoadService(QuillopBackend& content, const engine::DeviceInfo& device);

    // An answer that cannot be read is a failure, too.
    void GetMetaInfo(Version version, engine::Callback<bool> onIsActive, engine::Callback<> onFailure);
    void GetVersionInfo(engine::Callback<Versions> onActiveVersions, engine::Callback<> onFailure);

    // Of at least one: the highest that this game can play, or else the lowest.
    Version ChooseActiveVersion(Versions versions) const;
    static Version ChooseMaxVersion(const Versions& versions) { return std::ranges::max(versions); }
    static bool NeedsGameUpdate(Version game, Version config);

    const Version GameVersion;

private:
    QuillopBackend& _content;
};

// Settles at every start with which configuration the game is played, and fetches it unless the device has it.
class ConfigLoader {
public:
    ConfigLoader(ConfigLoadService& service, QuillopBackend& content, ConfigRepository& repository);

    void Load();  // ends in OnUpgradeNeeded, OnError or OnLoadFinished; does nothing while it is under way
    engine::Event<Version> OnVersion;
    engine::Event<> OnUpgradeNeeded, OnError;
    engine::Event<::Config> OnLoadFinished;

    // A document is stored and played only if it passes CheckConfig, and this one.
    FurtherConfigCheck FurtherCheck;
    bool IsPlayable(const ::Config& config) const;  // or else the log tells why not

    bool IsLoading() const { return _isLoading; }
    bool IsConfigLoaded() const { return _hasDownloaded; }  // in this run; the stored one does not count
    bool AppNeedsUpgrade() const { return _appNeedsUpgrade; }
    const ::Config& Config() const { return _repository.Document(); }
    void Upgrade() const;  // opens the store

private:
    using Versions = ConfigLoadService::Versions;
    std::optional<Version> storedVersion() const;
    void onStoredIsActive(bool isActive);
    void keepOrReplaceStored(const Versions& active);
    void loadFresh(const std::string& reason);
    void chooseFresh(const Versions& active);
    void download(Version version);
    void store(const std::string& text);
    void takeAsCurrent(Version version);
    void finish();
    void fail();

    ConfigLoadService& _service;
    QuillopBackend& _content;
    ConfigRepository& _repository;
    bool _isLoading = false, _hasDownloaded = false, _appNeedsUpgrade = false;
};
