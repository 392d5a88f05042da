#pragma once
#include "engine/core/container.hpp"
#include "engine/core/log.hpp"
#include "engine/records/records.hpp"
#include "local_data.hpp"

namespace engine {
class Files;
}
class RemoteSaveLoadService;

// The file in which older versions stored the save game on the device, and its backup. Both are read once, at first
// use.
class LocalDataRepository {
public:
    // The texts stored under one key; empty where a file lacks the key.
    struct ReturnValue {
        std::string LocalData, BackupData;
    };

    explicit LocalDataRepository(const engine::Files& files) : _files(files) {}

    void Load();
    const LocalData& Data();  // the content of the file; empty if it cannot be read
    const LocalData& BackupData();
    ReturnValue Get(const std::string& key);
    void Set(const std::string& key, std::string text);
    void Save(bool createBackupOfCurrentState);  // otherwise the file as it was before becomes the backup

private:
    // One of the two files in memory.
    struct Copy {
        std::string FileName;
        LocalData Data = {};
        bool IsDamaged = false;  // the file exists, but cannot be read
    };

    bool load(Copy& copy, const std::string& failure) const;
    std::optional<LocalData> read(const std::string& name) const;
    void setAsideIfDamaged(Copy& copy) const;
    void backUp();

    const engine::Files& _files;
    Copy _main{"KeptGameRecord.cry"}, _backup{"B.cry"};
    bool _isLoaded = false;
};

// The records in the older save file. If it cannot be read, those of its backup.
class SaveLoadService {
public:
    explicit SaveLoadService(LocalDataRepository& repository) : _repository(repository) {}

    LocalData Load() const;  // empty if neither file can be read
    void Save(bool createBackupOfCurrentState) { _repository.Save(createBackupOfCurrentState); }

    template <class T> T Get(const std::string& settingName) const {
        const LocalDataRepository::ReturnValue texts = _repository.Get(settingName);
        if (std::optional<T> record = parse<T>(texts.LocalData)) return std::move(*record);
        engine::LogError("Couldn't get " + settingName + " from local data, trying bckup...");
        if (std::optional<T> record = parse<T>(texts.BackupData)) return std::move(*record);
        engine::LogError("Couldn't get " + settingName + " from local data backup.");
        return T();
    }
    template <class T> void Set(const T& objectToSave, const std::string& settingName) {
        _repository.Set(settingName, engine::StringSerializationAPI::Serialize(objectToSave));
    }

private:
    template <class T> static std::optional<T> parse(const std::string& text) {
        std::optional<T> record;
        if (!text.empty())
            engine::Guard(typeid(T), [&] { record = engine::StringSerializationAPI::Deserialize<T>(text); });
        return record;
    }

    LocalDataRepository& _repository;
};

struct SaveMirrorOptions {
    bool IsOn = false;
};

// Writes every save into the older file, too. For developers only (--mirror-saves), since new accounts begin with that
// file.
class UniversalSaveLoadService : public engine::Hooks {
public:
    UniversalSaveLoadService(RemoteSaveLoadService& remote, LocalDataRepository& local);

private:
    void mirror(const LocalData& data);

    LocalDataRepository& _local;
    engine::Subscription _saves;
};
