#include <malloc.h>
#include <sys/resource.h>

#include <charconv>
#include <csignal>
#include <iostream>
#include <span>
#include <vector>

#include "engine/records/files.hpp"
#include "local_server.hpp"

static constexpr auto help =
    R"(The game's server. It prints its address and runs until it is interrupted. Only this machine can reach it.
  --port N             where it listens; 0 takes any free port (8470)
  --public ADDRESS     lets other machines in, through a TLS proxy on this one: https://play.example.org
  --data FOLDER        where it keeps accounts, saves and its world, and 8 MB for the day on which the disk is full
  --keys FOLDER        where the key lies that seals the PINs
  --design FOLDER      where configuration, texts and seeds are read
  --settings FILE      the deployment's keys. Only who has its apiKey may publish configurations; the game needs the others
  --token-seconds N    how long a log-in lasts
  --movable-clock      lets anybody move the time on: POST /clock?seconds=N
  --appoint USER       makes this account an administrator
These two answer and end, also while the server runs. They need its --data and --keys:
  --accounts           lists the ID, last visit, kingdom level and name of each player
  --new-pin USER       gives this account a new PIN, for a player who has lost the old one
With SERVER_ADMINISTRATOR=NAME:PIN in its environment, POST /admin/createDefaultAccount makes that administrator, once.
)";

namespace {

struct Wishes {
    server::Options Options{.DataFolder = engine::DataFolder("stonefall") / "server",
                            .KeyFolder = engine::SettingsFolder("stonefall"),
                            .DesignFolder = std::filesystem::canonical("/proc/self/exe").parent_path() / "../../design",
                            .SettingsFile = engine::SettingsFolder("stonefall") / "deployment.json",
                            .Port = 8470,
                            .ReserveBytes = 8 << 20};
    std::vector<std::string> Appointed;
    std::string NeedsPin;  // the account
    bool NeedsHelp = false, NeedsAccounts = false;
};

int numberOf(const std::string& text, int max) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || *end || number < 0 || number > max)
        throw std::invalid_argument(text + " is no number from 0 to " + std::to_string(max));
    return number;
}

Wishes wishesOf(std::span<char*> arguments) {
    Wishes wishes;
    server::Options& options = wishes.Options;
    for (auto next = arguments.begin(); next != arguments.end();) {
        const std::string option = *next++;
        const auto value = [&]() -> std::string {
            if (next == arguments.end() || !**next) throw std::invalid_argument(option + " needs a value");
            return *next++;
        };
        if (option == "--port") options.Port = numberOf(value(), 65535);
        else if (option == "--public") options.PublicAddress = value();
        else if (option == "--data") options.DataFolder = value();
        else if (option == "--keys") options.KeyFolder = value();
        else if (option == "--design") options.DesignFolder = value();
        else if (option == "--settings") options.SettingsFile = value();
        else if (option == "--token-seconds") options.TokenLife = engine::TimeSpan::FromSeconds(numberOf(value(), 1e9));
        else if (option == "--movable-clock") options.IsClockMovable = true;
        else if (option == "--appoint") wishes.Appointed.push_back(value());
        else if (option == "--accounts") wishes.NeedsAccounts = true;
        else if (option == "--new-pin") wishes.NeedsPin = value();
        else if (option == "--help") wishes.NeedsHelp = true;
        else throw std::invalid_argument("there is no option " + option + "; --help tells all");
    }
    if (const char* const given = std::getenv("SERVER_ADMINISTRATOR")) {
        const std::string both = given;
        options.FirstAdministrator = {both.substr(0, both.find(':')), both.substr(both.find(':') + 1)};
    }
    if (wishes.NeedsAccounts || !wishes.NeedsPin.empty()) options.Port = 0;  // the server may have the usual one
    return wishes;
}

}

int main(int count, char** arguments) try {
    const Wishes wishes = wishesOf(std::span(arguments, count).subspan(1));
    if (wishes.NeedsHelp) {
        std::cout << help;
        return 0;
    }

    // Each save needs some memory again. Returning it to the system in between costs half of the server's time.
    mallopt(M_TRIM_THRESHOLD, 16 << 20);
    mallopt(M_MMAP_THRESHOLD, 4 << 20);
    rlimit files{};  // the usual limit is too low for a crowd
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);

    sigset_t endings;
    sigemptyset(&endings);
    sigaddset(&endings, SIGINT);
    sigaddset(&endings, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &endings, nullptr);  // before the server's thread is created, which inherits this

    server::LocalServer server(wishes.Options);
    for (const std::string& userId : wishes.Appointed) server.Appoint(userId);
    if (wishes.NeedsAccounts) std::cout << server.ListAccounts();
    if (!wishes.NeedsPin.empty()) {
        const std::string pin = server.RenewPin(wishes.NeedsPin);
        if (pin.empty()) throw std::invalid_argument("there is no account " + wishes.NeedsPin);
        std::cout << pin << '\n';
    }
    if (wishes.NeedsAccounts || !wishes.NeedsPin.empty()) return 0;
    std::cout << server.Address() << std::endl;
    int ending = 0;
    return sigwait(&endings, &ending);
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
