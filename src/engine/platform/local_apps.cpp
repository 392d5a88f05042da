#include "local_apps.hpp"

#include <algorithm>
#include <sstream>

#include "device_info.hpp"
#include "engine/records/files.hpp"

namespace engine {

std::filesystem::path LocalApps::entryOf(const std::string& packageId) {
    const auto isAllowed = [](unsigned char letter) {
        return (letter < 128 && std::isalnum(letter)) || letter == '.' || letter == '-' || letter == '_';
    };
    if (packageId.empty() || !std::ranges::all_of(packageId, isAllowed)) return {};

    std::vector<std::filesystem::path> folders{DataFolder("applications")};
    const char* shared = std::getenv("XDG_DATA_DIRS");
    std::istringstream list(shared && *shared ? shared : "/usr/local/share:/usr/share");
    for (std::string folder; std::getline(list, folder, ':');) folders.emplace_back(folder + "/applications");

    for (const std::filesystem::path& folder : folders) {
        const std::filesystem::path entry = folder / (packageId + ".desktop");
        std::error_code unreadable;
        if (entry.is_absolute() && is_regular_file(entry, unreadable)) return entry;
    }
    return {};
}

void LocalApps::Launch(const std::string& packageId) const {
    if (const auto entry = entryOf(packageId); !entry.empty()) _device.StartProgram({"gio", "launch", entry});
}

}
