#pragma once
#include "engine/core/container.hpp"
#include "local_data.hpp"

namespace engine {
class Files;
}
class RemoteSaveLoadService;

// The file in which older versions kept the save game on the device, and its backup.
class SaveLoadService {
public:
    explicit SaveLoadService(const engine::Files& files) : _files(files) {}

    LocalData Load() const;                  // empty if neither can be read
    void Save(const LocalData& data) const;  // what was there becomes the backup

private:
    std::optional<LocalData> read(const std::string& name) const;

    const engine::Files& _files;
};

// For developers only, since new accounts begin with that file: writes every save into it, too.
class UniversalSaveLoadService : public engine::Hooks {
public:
    UniversalSaveLoadService(RemoteSaveLoadService& remote, SaveLoadService& local);

private:
    engine::Subscription _saves;
};
