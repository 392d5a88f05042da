#include "device_info.hpp"

#include <fcntl.h>
#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <thread>

#include "engine/core/log.hpp"
#include "engine/net/http.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/hashes.hpp"

namespace engine {

static std::string languageOfUser() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* locale = std::getenv(variable); locale && *locale) {
            const std::string language = std::string(locale).substr(0, std::string(locale).find_first_of("_.@"));
            return language.size() == 2 ? language : "en";  // "C" and "POSIX" are no languages
        }
    return "en";
}

static void startDetached(std::vector<std::string> command) {
    std::vector<char*> arguments;
    for (std::string& word : command) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    // The new program must not keep the game's terminal, ports and locks open.
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
        posix_spawn_file_actions_addopen(&files, stream, "/dev/null", O_RDWR, 0);
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);

    pid_t child;
    const bool hasFailed = posix_spawnp(&child, arguments[0], &files, &attributes, arguments.data(), environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&files);
    if (hasFailed) return LogWarning(command[0] + " cannot be started");
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();
}

static void openInBrowser(const std::string& address) { startDetached({"xdg-open", address}); }

DeviceInfo::DeviceInfo()
    : Language(languageOfUser()),
      Browser(&openInBrowser),
      StartProgram(&startDetached),
      HasNetworkTo(&engine::HasNetworkTo) {
    utsname system;
    uname(&system);
    System = std::string(system.sysname) + ' ' + system.release;
    if (!std::getline(std::ifstream("/sys/class/dmi/id/product_name"), Model)) Model = system.machine;

    std::string machine;
    HasLastingId = bool(std::getline(std::ifstream("/etc/machine-id"), machine));
    if (!HasLastingId) machine = system.nodename;
    // A hash, because the machine's own id is private.
    Id = ToHex(HashOf(machine + std::to_string(getuid()), Hash::Md5));
}

void DeviceInfo::Open(const std::string& address) const {
    const std::string storePage = "market://details?id=";
    if (address.starts_with(storePage) && StoreUrl.starts_with("http"))
        return Open(StoreUrl + EscapeForUrl(address.substr(storePage.size())));

    const auto isSound = [](char letter) {
        return letter > ' ' && letter < 127 && !std::strchr("\"<>\\^`{|}", letter);
    };
    const bool isPage = address.starts_with("https://") || address.starts_with("http://");
    if (isPage && std::ranges::all_of(address, isSound)) Browser(address);
    else LogInfo("there is nothing here to open " + address.substr(0, address.find(':')) + " addresses with");
}

void DeviceInfo::DisconnectFromDesktop() {
    Browser = [](const std::string& address) { LogWarning("would open " + address); };
    StartProgram = [](const std::vector<std::string>& command) {
        std::string line = "would start";
        for (const std::string& word : command) line += ' ' + word;
        LogInfo(line);
    };
}

}
