#include "older_save.hpp"

#include "engine/records/files.hpp"
#include "foundation/encrypted_files.hpp"
#include "remote_save_load_service.hpp"

// Most devices never had these files. A missing file is no error.
void LocalDataRepository::Load() {
    if (std::exchange(_isLoaded, true)) return;
    const bool hasMain = load(_main, "Loading local data failed...");
    const bool hasBackup = load(_backup, "Loading _backupdata failed...");
    if (hasMain || hasBackup) return;
    const auto log = _main.IsDamaged || _backup.IsDamaged ? engine::LogError : engine::LogInfo;
    log("Both LocalData and its Backup failed to load...");
}

bool LocalDataRepository::load(Copy& copy, const std::string& failure) const {
    if (!_files.Has(copy.FileName)) {
        engine::LogInfo("The file " + _files.PathOf(copy.FileName).string() + " doesn't exist");
        return false;
    }
    std::optional<LocalData> data = read(copy.FileName);
    copy.IsDamaged = !data;
    if (data) copy.Data = std::move(*data);
    else engine::LogError(failure);
    return !copy.IsDamaged;
}

std::optional<LocalData> LocalDataRepository::read(const std::string& name) const try {
    const std::string stored = _files.Read(name);
    if (stored.empty()) {
        engine::LogWarning("The serialized data is empty");
        return {};
    }
    const std::string text = EncryptionService::Decrypt(stored, _main.FileName);
    if (text.empty()) engine::LogWarning("Decryption of local data failed");
    return engine::StringSerializationAPI::Deserialize<LocalData>(text.empty() ? stored : text);
} catch (const std::exception& error) {
    engine::LogError("Exception when trying to load " + _files.PathOf(name).string() + ": " + error.what());
    return {};
}

const LocalData& LocalDataRepository::Data() {
    Load();
    return _main.Data;
}

const LocalData& LocalDataRepository::BackupData() {
    Load();
    return _backup.Data;
}

LocalDataRepository::ReturnValue LocalDataRepository::Get(const std::string& key) {
    const auto textIn = [&](const LocalData& data) { return data.Data.contains(key) ? data.Data.at(key) : ""; };
    return {textIn(Data()), textIn(BackupData())};
}

void LocalDataRepository::Set(const std::string& key, std::string text) {
    Load();
    _main.Data.Data[key] = std::move(text);
}

void LocalDataRepository::Save(bool createBackupOfCurrentState) {
    if (_main.Data.Data.empty()) return;
    setAsideIfDamaged(_main);
    if (!createBackupOfCurrentState && _files.Has(_main.FileName)) backUp();
    const std::string text = engine::StringSerializationAPI::Serialize(_main.Data);
    _files.Write(_main.FileName, EncryptionService::Encrypt(text, _main.FileName));
    if (createBackupOfCurrentState) backUp();
}

void LocalDataRepository::setAsideIfDamaged(Copy& copy) const {
    if (copy.IsDamaged) _files.Move(copy.FileName, _files.FreeName(copy.FileName + ".damaged"));
    copy.IsDamaged = false;
}

void LocalDataRepository::backUp() {
    setAsideIfDamaged(_backup);
    _files.Copy(_main.FileName, _backup.FileName);
}

LocalData SaveLoadService::Load() const {
    return _repository.Data().Data.empty() ? _repository.BackupData() : _repository.Data();
}

UniversalSaveLoadService::UniversalSaveLoadService(RemoteSaveLoadService& remote, LocalDataRepository& local)
    : _local(local), _saves(remote.OnSending.Subscribe({this, &UniversalSaveLoadService::mirror})) {}

void UniversalSaveLoadService::mirror(const LocalData& data) {
    for (const auto& [key, text] : data.Data) _local.Set(key, text);
    _local.Save(false);
}
