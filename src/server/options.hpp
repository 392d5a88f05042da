#pragma once
#include <filesystem>
#include <optional>

#include "engine/records/date_time.hpp"

namespace server {

struct Credentials {
    std::string Name, Pin;
};

struct Options {
    std::filesystem::path DataFolder;
    std::filesystem::path KeyFolder;  // for the key that seals the PINs: somewhere else than the data
    std::filesystem::path DesignFolder;
    std::filesystem::path SettingsFile = {};  // with the keys that the game has, too; it need not exist
    std::string ProjectKey = {};              // instead of the one in that file
    int Port = 0;                             // any free one
    engine::TimeSpan TokenLife = engine::TimeSpan::FromDays(30);
    bool IsClockMovable = false;  // by anybody, with POST /clock?seconds=N
    std::optional<Credentials> FirstAdministrator =
        {};  // the account that POST /admin/createDefaultAccount makes, once
};

}
