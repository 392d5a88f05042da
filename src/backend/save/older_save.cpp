#include "older_save.hpp"

#include "engine/records/files.hpp"
#include "foundation/encrypted_files.hpp"
#include "remote_save_load_service.hpp"

using namespace engine;

static constexpr auto fileName = "KeptGameRecord.cry", backupName = "B.cry";
static constexpr auto passPhrase = fileName;

LocalData SaveLoadService::Load() const {
    if (std::optional<LocalData> data = read(fileName)) return std::move(*data);
    return read(backupName).value_or(LocalData());
}

std::optional<LocalData> SaveLoadService::read(const std::string& name) const try {
    if (!_files.Has(name)) return {};
    return StringSerializationAPI::Deserialize<LocalData>(EncryptionService::Decrypt(_files.Read(name), passPhrase));
} catch (const std::exception& error) {
    LogError("Exception when trying to load " + name + ": " + error.what());
    return {};
}

void SaveLoadService::Save(const LocalData& data) const {
    if (data.Data.empty()) return;
    if (_files.Has(fileName)) _files.Copy(fileName, backupName);
    _files.Write(fileName, EncryptionService::Encrypt(StringSerializationAPI::Serialize(data), passPhrase));
}

UniversalSaveLoadService::UniversalSaveLoadService(RemoteSaveLoadService& remote, SaveLoadService& local)
    : _saves(remote.OnSending.Subscribe([&local](const LocalData& data) { local.Save(data); })) {}
