#include "device_info.hpp"

#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <thread>

#include "engine/net/http.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/hashes.hpp"
#include "log.hpp"

namespace engine {

static std::string languageOfUser() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* locale = std::getenv(variable); locale && *locale) {
            const std::string language = std::string(locale).substr(0, std::string(locale).find_first_of("_.@"));
            return language.size() == 2 ? language : "en";  // "C" and "POSIX" are no languages
        }
    return "en";
}

// Never through a shell, for the address may come from a server.
static void openInBrowser(const std::string& address) {
    std::string program = "xdg-open", argument = address;
    char* const arguments[] = {program.data(), argument.data(), nullptr};
    pid_t browser;
    if (posix_spawnp(&browser, program.c_str(), nullptr, nullptr, arguments, environ))
        return LogWarning("no browser was found");
    std::thread([browser] { waitpid(browser, nullptr, 0); }).detach();
}

DeviceInfo::DeviceInfo() : Language(languageOfUser()), Browser(&openInBrowser), HasNetworkTo(&engine::HasNetworkTo) {
    utsname system;
    uname(&system);
    System = std::string(system.sysname) + ' ' + system.release;

    std::string machine;
    if (!std::getline(std::ifstream("/etc/machine-id"), machine)) machine = system.nodename;
    Id = ToHex(HashOf(machine + std::to_string(getuid()), Hash::Md5));  // the number itself is nobody's business
}

void DeviceInfo::Open(const std::string& address) const {
    const auto isSound = [](char letter) {
        return letter > ' ' && letter < 127 && !std::strchr("\"<>\\^`{|}", letter);
    };
    const bool isPage = address.starts_with("https://") || address.starts_with("http://");
    if (isPage && std::ranges::all_of(address, isSound)) Browser(address);
    else LogInfo("there is nothing here to open " + address.substr(0, address.find(':')) + " addresses with");
}

}
