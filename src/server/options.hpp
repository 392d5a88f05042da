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
    std::filesystem::path KeyFolder;  // has the key that encrypts the PINs; not the same folder as the data
    std::filesystem::path DesignFolder;
    std::filesystem::path SettingsFile = {};  // has the keys that the game uses, too; may be missing
    std::string ProjectKey = {};              // replaces the key in that file; empty: the key in the file
    int Port = 0;                             // 0: any free port
    std::uintmax_t ReserveBytes = 0;          // held on the disk until others have filled the rest
    std::string PublicAddress = {};           // address of the TLS proxy for other machines; empty: there is none
    engine::TimeSpan TokenLife = engine::TimeSpan::FromDays(30);
    bool IsClockMovable = false;  // by everybody, with POST /clock?seconds=N
    // The account that POST /admin/createDefaultAccount makes, once.
    std::optional<Credentials> FirstAdministrator = {};
};

}
