#include "options.hpp"

#include <algorithm>
#include <iomanip>
#include <sstream>

#include "engine/core/characters.hpp"
#include "engine/design/spelling.hpp"
#include "engine/driver/driver.hpp"
#include "engine/net/address.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/files.hpp"
#include "foundation/quillop_config.hpp"

namespace {

using Text = const std::string&;

struct Option {
    std::string Name, Argument, Meaning;
    void (*Take)(Options&, Text argument);
};

glm::ivec2 sizeOf(Text text) {
    glm::ivec2 size{0};
    char times = 0;
    std::istringstream(text) >> size.x >> times >> size.y;
    if (times == 'x' && std::min(size.x, size.y) >= 100 && std::max(size.x, size.y) <= 4096) return size;
    throw std::runtime_error("a size is written like 540x960, with 100 to 4096 pixels a side");
}

float dpiOf(Text text) {
    float dpi = 0;
    if (std::istringstream(text) >> dpi && dpi >= 40 && dpi <= 1000) return dpi;
    throw std::runtime_error("a screen has 40 to 1000 pixels per inch");
}

engine::Quality::Level qualityOf(Text text) {
    if (text == "normal") return engine::Quality::Level::Normal;
    if (text == "light") return engine::Quality::Level::Light;
    throw std::runtime_error("the quality is normal or light");
}

void enableCheats([[maybe_unused]] Options& options) {
#ifdef DEVELOPMENT
    options.CheatsEnabled = true;
#else
    throw std::runtime_error("only the development build has cheats; ./play --cheats starts that one");
#endif
}

const std::vector<Option> All{
    {"--size", "WxH", "of the window, in pixels", [](Options& to, Text size) { to.Size = sizeOf(size); }},
    {"--dpi", "N", "pixels per inch, instead of what the screen tells; from 9.5 inches on it counts as a tablet's",
     [](Options& to, Text dpi) { to.Dpi = dpiOf(dpi); }},
    {"--quality", "LEVEL", "normal or light, instead of what suits the device",
     [](Options& to, Text level) { to.Quality = qualityOf(level); }},
    {"--data", "DIR", "where the game keeps its files; take another one for each server",
     [](Options& to, Text folder) { to.Data = folder; }},
    {"--server", "ADDRESS",
     "instead of the game's own; on other machines https only, behind a TLS proxy (see the README)",
     [](Options& to, Text address) { to.Server = address; }},
    {"--scene", "NAME",
     "begin there without tutorials, in a kingdom of its own or that of --data; a town after the usual start",
     [](Options& to, Text scene) { to.Scene = scene; }},
    {"--no-tutorial", "", "ends all tutorials of this kingdom for good",
     [](Options& to, Text) { to.SkipsTutorials = true; }},
    {"--script", "FILE", "obey the commands below; - is the standard input",
     [](Options& to, Text file) { to.Script = file; }},
    {"--headless", "", "without a display, as fast as it can", [](Options& to, Text) { to.IsHeadless = true; }},
    {"--cloud", "DIR", "shared by the devices of one player", [](Options& to, Text folder) { to.Cloud = folder; }},
    {"--design", "DIR", "other design data", [](Options& to, Text folder) { to.Design = folder; }},
    {"--verbose", "", "tell what goes on, and the times of the start", [](Options& to, Text) { to.IsVerbose = true; }},
    {"--check-data", "", "only tell the mistakes in the design data", [](Options& to, Text) { to.ChecksData = true; }},
    {"--check-config", "FILE", "only tell why the game would refuse this configuration",
     [](Options& to, Text file) { to.NewConfig = file; }},
    // ./play reads this option and picks the build; the game ignores it.
    {"--development", "", "the build with the developer's help", [](Options&, Text) {}},
    {"--cheats", "", "cheat keys and buttons, short timers, and a kingdom of its own",
     [](Options& to, Text) { enableCheats(to); }},
#ifdef DEVELOPMENT
    {"--mirror-saves", "", "write every save into the local file, too; a new account begins with that",
     [](Options& to, Text) { to.MirrorsSaves = true; }},
#endif
    {"--help", "", "", [](Options& to, Text) { to.AsksForHelp = true; }}};

}

// https://Play.example.org/ and https://play.example.org:443 are the same server.
static std::string folderNameOf(const std::string& server) {
    QuillopConfig().UseServer(server);  // throws if the game cannot use it
    const engine::Address address(server);
    const std::string port = !address.Port.empty() ? address.Port : address.Scheme == "https" ? "443" : "80";
    std::string name = engine::ToLower(address.Host);
    name.resize(name.find_last_not_of('.') + 1);
    if (port != "443") name += ':' + port;
    std::ranges::replace(name, ':', '_');  // some disks for backups take no such names
    return name + engine::EscapeForUrl(address.Path.substr(0, address.Path.find_last_not_of('/') + 1));
}

// A folder from somebody else may be a link to that of another server, and the game would send the account there to
// this server. Links further up in the path are the user's own.
static void refuseLink(std::filesystem::path folder) {
    folder = folder.lexically_normal();
    if (!folder.has_filename()) folder = folder.parent_path();  // with a slash at the end, a link looks like a folder
    if (std::error_code unknown; is_symlink(folder, unknown))
        throw std::runtime_error(
            folder.string() +
            " is a link, which may lead to an account on another server; put the folder itself there");
}

static std::filesystem::path programFolder() { return std::filesystem::canonical("/proc/self/exe").parent_path(); }

Options::Options(const std::vector<std::string>& arguments)
    : Design(programFolder().parent_path().parent_path() / "design"),
      Settings(engine::SettingsFolder("stonefall")),
      ModelCache(programFolder() / "models.cache") {
    for (auto word = arguments.begin(); word != arguments.end(); ++word) {
        const auto option = std::ranges::find(All, *word, &Option::Name);
        if (option == All.end()) {
            std::vector<std::string> names;
            for (const Option& each : All) names.push_back(each.Name);
            throw std::runtime_error(engine::DescribeUnknown("option", *word, names));
        }
        if (!option->Argument.empty()) {
            ++word;
            if (word == arguments.end() || word->empty())
                throw std::runtime_error(option->Name + " needs its " + option->Argument);
        }
        option->Take(*this, *word);
    }
    if (AsksForHelp) return;
    if (IsHeadless && Script.empty()) throw std::runtime_error("--headless needs a --script to play");

    // Whoever runs a server could open every account that is sent there. So each server has its own folders.
    const std::string server = otherServer();
    std::string program = "stonefall";
    if (CheatsEnabled) program += "-cheats";
    else if (!Scene.empty()) program += "-scenes";  // a look must not end the player's tutorials
    const auto partOf = [&](const std::filesystem::path& folder) {
        return server.empty() ? folder : folder / "servers" / folderNameOf(server);
    };
    if (Data.empty()) Data = partOf(engine::DataFolder(program));
    Cloud = partOf(Cloud.empty() ? engine::DataFolder(program + "-cloud") : Cloud);
    if (server.empty()) return;
    refuseLink(Data);
    refuseLink(Cloud);
    for (const char* withAccounts : {"networks", "saves"}) refuseLink(Cloud / withAccounts);
}

std::string Options::otherServer() const {
    if (!Server.empty()) return Server;
    const std::string deployed = QuillopConfig::Load(Deployment()).contentUrl;
    return engine::Address(deployed).IsOnThisMachine() ? "" : deployed;
}

std::string Options::Help() {
    std::ostringstream help;
    help << "./play [OPTION...]\n";
    for (const Option& option : All)
        help << "  " << std::left << std::setw(20) << option.Name + " " + option.Argument << option.Meaning << '\n';
    help << "\nA script has one command a line, and each is answered with a line:\n" << engine::Driver::Help();
    return help.str();
}
