#pragma once
#include "config_check.hpp"
#include "config_service.hpp"
#include "engine/core/event.hpp"
#include "foundation/encrypted_files.hpp"
#include "version.hpp"

namespace engine {
class DeviceInfo;
}
class QuillopBackend;
struct QuillopConfig;

// Compiled in config_loader.cpp, as most sources know Config only by name.
extern template class FileRepository<Config>;

// The configuration stored on the device, and the versions chosen at this start.
class ConfigRepository : public FileRepository<Config>, public IConfigSource {
public:
    ConfigRepository(const engine::Files& files, const QuillopConfig& settings);
    ~ConfigRepository() override;

    // The configuration that the game plays with. It is read once, and again after every Save. It contains the address
    // of this run's server, so a tool that saves or uploads a configuration uses Load instead.
    const Config& Document() override;
    void Save(const Config& config) override;

    const std::optional<Version>& CurrentConfigVersion() const { return _current; }
    // The version whose translations are fetched.
    const std::optional<Version>& MaxConfigVersion() const { return _max; }
    void SetCurrentConfigVersion(Version version);
    void SetMaxConfigVersion(Version version);
    // Both events are also raised when the version stays the same.
    engine::Event<> OnCurrentConfigVersionChanged, OnMaxConfigVersionChanged;

private:
    const QuillopConfig& _settings;
    std::unique_ptr<const Config> _document;
    std::optional<Version> _current, _max;
};

// Asks the content service which configurations may be played, and chooses among them.
class ConfigLoadService {
public:
    using Versions = std::vector<Version>;

    ConfigLoadService(QuillopBackend& content, const engine::DeviceInfo& device);

    // An answer that cannot be parsed counts as a failure.
    void GetMetaInfo(Version version, engine::Callback<bool> onIsActive, engine::Callback<> onFailure);
    void GetVersionInfo(engine::Callback<Versions> onActiveVersions, engine::Callback<> onFailure);

    // Chooses the highest version that this game can play, or the lowest of all if it can play none. Refused versions
    // do not count; if there are no others, nothing is chosen.
    std::optional<Version> ChooseActiveVersion(Versions versions) const;
    static Version ChooseMaxVersion(const Versions& versions) { return std::ranges::max(versions); }
    static bool NeedsGameUpdate(Version game, Version config);

    const Version GameVersion;
    Versions Refused;  // by the last load, as the game could not play or store them

private:
    QuillopBackend& _content;
};

// Finds out at every start which configuration to play, and downloads it unless the device has it. If the game cannot
// play or store it, the next lower version is tried, and at last the one on the device.
class ConfigLoader {
public:
    ConfigLoader(ConfigLoadService& service, QuillopBackend& content, ConfigRepository& repository);

    void Load();  // ends in OnUpgradeNeeded, OnError or OnLoadFinished; does nothing while a load is running
    engine::Event<Version> OnVersion;
    engine::Event<> OnUpgradeNeeded, OnError;
    engine::Event<::Config> OnLoadFinished;

    // A configuration is stored and played only if it passes CheckConfig and this further check.
    FurtherConfigCheck FurtherCheck;
    bool IsPlayable(const ::Config& config) const;  // logs the reasons if it is not

    bool IsLoading() const { return _isLoading; }
    // Whether this run has downloaded a configuration; a stored one does not count.
    bool IsConfigLoaded() const { return _hasDownloaded; }
    // What must be updated if the server has no configuration that this game can play.
    bool AppNeedsUpgrade() const { return _outdated == Outdated::Game; }
    bool ServerNeedsUpgrade() const { return _outdated == Outdated::Server; }
    const ::Config& Config() const { return _repository.Document(); }
    void Upgrade() const;  // opens the game's page in the store

private:
    using Versions = ConfigLoadService::Versions;
    enum class Outdated { None, Server, Game };  // the last one counts most, as the player can update the game

    std::optional<Version> storedVersion() const;  // none if the stored configuration cannot be played
    void onStoredIsActive(bool isActive);
    void loadFresh(const std::string& reason);
    void onActiveVersions(const Versions& active);
    void choose(const Versions& active);
    void download(Version version, const Versions& active);
    void store(const std::string& text, Version version, const Versions& active);
    void refuse(Version version, Outdated cause, const Versions& active);
    void keepStored();
    Outdated olderSide(Version config) const;
    void takeAsCurrent(Version version);
    void finish();
    void fail() { giveUp(Outdated::None); }
    void giveUp(Outdated cause);

    ConfigLoadService& _service;
    QuillopBackend& _content;
    ConfigRepository& _repository;
    bool _isLoading = false, _hasDownloaded = false;
    std::optional<Version> _stored;  // the version on the device, if it may be played
    Outdated _outdated = Outdated::None;
    Outdated _cause = Outdated::None;  // of the refusals so far
};
