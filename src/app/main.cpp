#include <fstream>
#include <iostream>
#include <thread>

#include "composition.hpp"
#include "economy/setup.hpp"
#include "engine/core/scenes.hpp"
#include "engine/core/verbose.hpp"
#include "engine/device/loudspeaker.hpp"
#include "engine/device/runner.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "engine/records/secrets.hpp"
#include "engine/scenery/model.hpp"
#include "engine/sound/mixer.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_loader.hpp"
#include "options.hpp"
#include "release_check.hpp"
#include "server_in_use.hpp"
#include "shell/start/entry.hpp"
#include "unused.hpp"

// Whether this game would play the configuration. If not, it tells why.
static bool wouldPlay(const std::filesystem::path& file, const engine::Design& design) {
    const std::string game = engine::DeviceInfo().GameVersion;
    const engine::Names mistakes = CheckConfigFile(file, [&](const Config& config) {
        engine::Names found = economy::Check(design, config);
        if (ConfigLoadService::NeedsGameUpdate(Version::FromString(game), *config.configVersion))
            found.push_back("version " + config.configVersion->ToString() + " needs a newer game than " + game +
                            ": raise GameVersion in src/engine/platform/device_info.hpp, too");
        return found;
    });
    for (const std::string& mistake : mistakes) std::cerr << mistake << '\n';
    return mistakes.empty();
}

static void open(const std::string& scene, engine::World& world, engine::Runner& runner) {
    const engine::Pending loading = world.Root().Context().Get<engine::Scenes>().Load(scene);
    while (!loading->IsDone) world.Step(0);
    if (loading->Error) std::rethrow_exception(loading->Error);
    runner.Frame();
}

static bool obey(const std::string& script, engine::World& world, engine::Runner& runner) {
    engine::Driver driver(world, runner);
    if (script == "-") return driver.Run(std::cin, std::cout);
    std::ifstream file(script);
    if (!file) throw std::runtime_error("the script " + script + " cannot be read");
    return driver.Run(file, std::cout);
}

// Two running games with the same folder would count as one device, and overwrite each other's saves unnoticed. A game
// that was just closed may still be sending its last save.
static void waitForEarlierGame(engine::FileLock& running, const Options& options) {
    using namespace std::chrono;
    const auto giveUp = steady_clock::now() + 6s;
    while (!running.TryTake()) {
        if (steady_clock::now() > giveUp)
            throw std::runtime_error("it is running already, with " + options.Data.string());
        std::this_thread::sleep_for(50ms);
    }
}

// The game reads no links in its folder, because a folder from somebody else could lead to an account on another
// server. It would take a linked account for a missing one, and begin a new kingdom.
static void refuseLinkedFiles(const std::filesystem::path& folder) {
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        const std::filesystem::path kind = file.path().extension();
        if (file.is_symlink() && (kind == ".cry" || kind == ".json"))
            throw std::runtime_error(file.path().string() +
                                     " is a link, which may lead to an account on another server; put the file "
                                     "itself there");
    }
}

static bool play(const Options& options) {
    engine::SetVerbose(options.IsVerbose);
    engine::Design design;
    LoadDesign(design, options);
    if (!options.NewConfig.empty()) return wouldPlay(options.NewConfig, design);
    engine::Names mistakes = CheckDesign(design, options);
    if (options.ChecksData) std::ranges::move(CheckForRelease(design, options), std::back_inserter(mistakes));
    for (const std::string& mistake : mistakes) std::cerr << mistake << '\n';
    if (!mistakes.empty()) {
        const char* const summary = "the design data have mistakes";
        if (!options.ChecksData) throw std::runtime_error(summary);
        std::cerr << summary << '\n';  // the game may run all the same, as with a language that was only begun
        return false;
    }
    if (options.ChecksData) {
        // Throws if a model has mistakes; a normal start loads the models anyway.
        engine::ModelLibrary().Load(options.Design / "models", options.ModelCache);
#ifdef DEVELOPMENT  // the other build does not load the developer's scenes, which use some of the names
        for (const std::string& part : FindUnused(design, options)) std::cerr << part << '\n';
#endif
        std::cout << "the design data are sound\n";
        return true;
    }
    engine::LogStage("design data");

    engine::FileLock running(engine::Files(options.Data).PathOf("running.lock"));
    waitForEarlierGame(running, options);

    refuseLinkedFiles(options.Data);
    engine::Secrets(options.Settings).CheckKey();

    using Kind = engine::Window::Kind;
    ServerInUse server(options);
    engine::LogStage("server");
    const StartScene start(design, options.Scene);
    engine::World world(design, [&](engine::Container& context) {
        context.Instance(server);
        context.Instance(server.Settings());
        context.Instance(start);
        BindProgram(context, options);
    });
    engine::Runner runner(world, "Stonefall", "pictures/app_icon", options.IsHeadless ? Kind::InMemory : Kind::Visible);
    if (!options.IsHeadless) world.Root().Context().Get<engine::Mixer>().Connect(engine::OpenSpeaker());
    world.Root().Context().Instance<engine::Photographer>(runner);
    runner.OnAhead.Add({&server, &ServerInUse::MoveClock});
    open(start.First, world, runner);
    engine::LogStage("first scene");
    const bool isObeyed = options.Script.empty() || obey(options.Script, world, runner);
    if (!options.IsHeadless) runner.Run();
    return isObeyed;
}

int main(int count, char** arguments) try {
    const Options options({arguments + 1, arguments + count});
    if (options.AsksForHelp) {
        std::cout << Options::Help();
        return 0;
    }
    return play(options) ? 0 : 1;
} catch (const std::exception& error) {
    std::cerr << "The game cannot run: " << engine::WithoutSecrets(error.what()) << '\n';
    return 2;
}
