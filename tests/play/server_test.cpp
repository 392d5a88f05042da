/*
 * Checks which server a game talks to, and that a clock moved in play stays moved. A helper runs a
 * whole game that advances the clock by a day, and each test then compares a server's time with
 * the real time.
 */
#include "game.hpp"
#include "server/caller.hpp"

static double daysAhead(const server::LocalServer& server) {
    const double time = Caller(server.Address())("GET /time").Number("time");
    return (engine::DateTime::FromUnixMilliseconds(time) - engine::DateTime::UtcNow()).TotalDays();
}

// Starts the game with an empty scene, and advances the clock by a day.
static void passADay(const Scratch& machine, std::vector<std::string> options = {}) {
    namespace fs = std::filesystem;
    const fs::path design = machine / "design";
    // A second run on the same machine finds the first copy here, and without skip_existing the
    // copy would fail on it.
    fs::copy("design", design, fs::copy_options::recursive | fs::copy_options::skip_existing);
    machine.Write("design/scenes/quiet.json", R"({ "name": "Quiet" })");
    options.insert(options.end(), {"--data", machine / "game", "--design", design, "--scene", "Quiet"});
    // The game is a temporary that ends with this statement, so callers may open its data folder
    // afterwards.
    Game(machine, options).Play("clock 86400");
}

TEST(TheServer, IsTheGamesOwnAndKeepsItsMovedClock) {
    const Scratch machine;
    for (int start = 0; start < 2; ++start) passADay(machine);
    const server::LocalServer server({machine / "game/server", machine / "settings/stonefall", "design"});
    // Two runs of 86400 seconds make 2 days. The tolerance of 0.01 days is about 14 minutes.
    EXPECT_NEAR(daysAhead(server), 2, 0.01);
}

TEST(TheServer, IsAnotherOneIfThatIsNamed) {
    const Scratch machine;
    const server::LocalServer other({.DataFolder = machine / "other",
                                     .KeyFolder = machine / "keys",
                                     .DesignFolder = "design",
                                     .IsClockMovable = true});
    passADay(machine, {"--server", other.Address()});
    EXPECT_NEAR(daysAhead(other), 1, 0.01);
    EXPECT_FALSE(std::filesystem::exists(machine / "game/server"));
}
