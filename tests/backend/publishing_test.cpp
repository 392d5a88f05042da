/*
 * Follows a changed balance from its publishing to a returning player, with a game world that
 * talks to a local server. The game loads its config, publishes a copy with another version and
 * castle health, then is paused and resumed. That must lead to a request for a restart, and
 * loading once more must give the new value. Between these stages the world is stepped by hand
 * until a callback has set its flag.
 */
#include <gtest/gtest.h>

#include "engine/core/application.hpp"
#include "engine/core/world.hpp"
#include "engine/design/design.hpp"
#include "engine/net/http.hpp"
#include "engine/platform/device_info.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_version_checker.hpp"
#include "foundation/quillop_backend.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/setup.hpp"
#include "journal.hpp"
#include "scratch.hpp"
#include "server/local_server.hpp"

namespace {

struct Restarts : IRestartService {
    void RestartApp() override { IsAsked = true; }
    bool IsAsked = false;
};

TEST(Publishing, ANewBalanceReachesAPlayerWhoComesBack) {
    const LogCapture log;
    const Scratch folder;
    folder.Write("deployment.json", R"({"apiKey": "0123abcd"})");
    const server::LocalServer server({folder / "server", folder / "keys", "design", folder / "deployment.json"});
    QuillopConfig settings = QuillopConfig::ServedBy(server.Address());
    settings.apiKey = "0123abcd";

    Restarts restarts;
    const engine::Design design;
    engine::World world(design, [&](engine::Container& context) {
        context.Instance(settings);
        context.Instance(engine::Files(folder / "game"));
        context.Instance<IRestartService>(restarts);
        context.Single<engine::HttpClient>();
        context.Single<engine::DeviceInfo>();
        foundation::Bind(context);
        context.Single<LaterRestart>();
        context.Single<ConfigVersionChecker>();
    });
    engine::Container& game = world.Root().Context();
    // Takes the flag by reference, because callbacks change it while the world is stepped. It
    // sleeps as long as each step lasts, giving the server real time to answer, and gives up after
    // 10,000 steps of 0.001, about ten seconds.
    const auto playUntil = [&](const bool& isSo) {
        for (int frame = 0; frame < 10'000 && !isSo; ++frame) {
            world.Step(0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return isSo;
    };
    const auto load = [&] {
        bool isLoaded = false;
        const auto loading = game.Get<ConfigLoader>().OnLoadFinished.Subscribe([&](const Config&) { isLoaded = true; });
        game.Get<ConfigLoader>().Load();
        return playUntil(isLoaded);
    };
    ASSERT_TRUE(load()) << log.Text();

    Config changed = game.Get<ConfigService>().Config();
    changed.configVersion->increment = 999;
    changed.clashConfigs._castleHealth = 1234;
    bool isPublished = false;
    game.Get<QuillopBackend>().SetConfig(changed.configVersion->ToString(), changed.ToJson(),
                                         [&](const std::string&) { isPublished = true; }, {});
    ASSERT_TRUE(playUntil(isPublished)) << log.Text();

    for (const bool isPaused : {true, false}) game.Get<engine::Application>().Pause(isPaused);
    ASSERT_TRUE(playUntil(restarts.IsAsked)) << log.Text();
    // Restarts only notes that it was asked, so loading again in the same world takes the place of
    // the restart.
    ASSERT_TRUE(load()) << log.Text();
    EXPECT_EQ(game.Get<ConfigService>().CastleHealth(), 1234);
}

}
