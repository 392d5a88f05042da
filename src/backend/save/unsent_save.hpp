#pragma once
#include "local_data.hpp"

namespace engine {
class Files;
class Secrets;
}
class BackendUser;

// The last save of this account, kept on the device until the server has it.
class UnsentSave {
public:
    UnsentSave(const engine::Files& files, engine::Secrets& secrets, const BackendUser& user)
        : _files(files), _secrets(secrets), _user(user) {}

    void Keep(const LocalData& save);
    void Forget();
    // Empty if there is none, or if it cannot be read. A file that cannot be read is renamed and stays.
    std::optional<LocalData> Find() const;

private:
    std::string fileName() const;

    const engine::Files& _files;
    engine::Secrets& _secrets;
    const BackendUser& _user;
};
