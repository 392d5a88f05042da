/*
 * Follows the game from its title to the first town while the network, the server, the account or
 * the game itself fails on the way. The fixture runs a real server process on one address, which
 * tests kill and start again, and gives each device its own data folder. How often a save was
 * started or resumed is read from the server's database, which tells whether the right save was
 * loaded and whether one was lost. Those sums depend on the exact order of starts, kills and
 * returns.
 */
#include <thread>

#include "engine/platform/device_info.hpp"
#include "foundation/balance.hpp"
#include "foundation/config/config.hpp"
#include "game.hpp"
#include "own_design.hpp"
#include "program.hpp"
#include "server/database.hpp"

using testing::HasSubstr;
namespace fs = std::filesystem;

namespace {

constexpr auto reachTown = "until Lots shown\nuntil LoadingScreen/Cover gone\n";

// Several devices of a player, and the real server as a separate program that can be killed.
class TheStart : public testing::Test {
protected:
    TheStart() { startServer(); }

    void startServer(const std::string& data = "server") {
        // The old server must be gone first, because the new one takes over its port and often its
        // data folder.
        _server.reset();
        // The server program lies next to the test program. At first the address is ":0", so the
        // port is 0 and the system picks a free one. Later starts take the port from the last
        // address, so that running games find the server again.
        _server.emplace(std::vector<std::string>{fs::canonical("/proc/self/exe").replace_filename("kingdom_server"),
                                                 "--movable-clock", "--port", _address.substr(_address.rfind(':') + 1),
                                                 "--data", _machine / data, "--keys", _machine / "keys", "--design",
                                                 _design.Folder()});
        // The server's first line of output is its address, with the port it really got.
        _address = _server->ReadLine();
    }
    void killServer() { _server.reset(); }

    Game play(const std::string& device = "phone") {
        return Game(_machine, {"--server", _address, "--data", _machine / device, "--design", _design.Folder()});
    }
    void signIn(const std::string& device) {
        const engine::Files files(_machine / device);
        // Puts the switch in front of what is already there. {"a":1} without its first brace
        // becomes {"SocialConnectOnStart":1,"a":1}, and without a file the result is
        // {"SocialConnectOnStart":1}. A file that exists must therefore hold at least one entry.
        const std::string others = files.Has("preferences.json") ? "," + files.Read("preferences.json").substr(1) : "}";
        files.Write("preferences.json", R"({"SocialConnectOnStart":1)" + others);
    }

    // The save game counts how often the game was started or resumed. So this shows which save game was loaded.
    std::vector<int> startsOfEachAccount() {
        // Reads only the folder of the usual server, even while the one with other data runs.
        server::Database database(_machine / "server/server.sqlite");
        std::vector<int> starts;
        for (const auto& save :
             database.All<std::string>("SELECT json FROM saves WHERE key = 'LocalData' ORDER BY rowid")) {
            // Looks for the first count behind GameStarts. If either word is missing, the search
            // ends at npos and the account counts as 0.
            const std::size_t count = save.find("count", save.find("GameStarts"));
            starts.push_back(count == save.npos ? 0 : std::stoi(save.substr(save.find(':', count) + 1)));
        }
        return starts;
    }

    const Scratch _machine;
    // Must be declared after the machine, whose folder it uses. The server comes last, so it is
    // stopped before the folders go away.
    OwnDesign _design{_machine};
    std::string _address = ":0";
    std::optional<Program> _server;
};

TEST(TheProgram, GoesFromItsTitleToTheFirstTownWithoutAWord) {
    const Scratch machine;
    const std::string versions = "GV " + engine::DeviceInfo().GameVersion + " / CV " +
                                 TestConfig(Balance::Shipped).Numbers.configVersion->ToString();
    // There are no French texts, neither here nor on the server.
    for (const char* locale : {"C", "C", "fr_FR.UTF-8"}) {
        // All three starts share the machine, so the first begins a kingdom and the others go on
        // with it.
        Game game(machine, {}, Game::Player::Seasoned, locale);
        game.Play("until Entry/Logo shown\nuntil Init/Version text=\"" + versions +
                  "\"\nuntil LoadingScreen/Progress text=100%");
        game.Play(reachTown);
        EXPECT_EQ(game.End(), 0) << locale;
        // The game runs without --verbose, so a single warning on the way is enough to fail here.
        EXPECT_EQ(game.Log(), "") << locale;
    }
}

TEST_F(TheStart, ShowsEveryFailureInTurnAndGoesOnAfterEach) {
    // This switch makes the start scene show its failures by itself, so no server has to be
    // killed: one with TryAgainView, then three in the same maintenance popup.
    _design.Change("scenes/start.json", R"("_testing": false)", R"("_testing": true)");
    Game game = play();
    game.Play("tap TryAgainView/Retry\nuntil TryAgainView gone");
    for (int failure = 0; failure < 3; ++failure) game.Play("tap MaintenancePopup/Retry\nwait 0.3");
    game.Play(reachTown);
}

TEST_F(TheStart, WaitsForAServerThatIsAwayOrGoesInTheMiddleOfIt) {
    play().Play(reachTown);
    killServer();
    Game game = play();
    game.Play("until TryAgainView shown");
    startServer();
    // Once the configuration's version is on the screen, the first contact has succeeded. Losing
    // the server after that leads to the maintenance popup instead of TryAgainView.
    game.Play("tap TryAgainView/Retry\nuntil Init/Version text~\"CV 1.\"");
    killServer();
    game.Play("until MaintenancePopup shown");
    startServer();
    game.Play("tap MaintenancePopup/Retry");
    game.Play(reachTown);
    game.End();
    // One for each of the two games. The retries within the second do not count as starts.
    EXPECT_THAT(startsOfEachAccount(), testing::ElementsAre(2));
}

TEST(TheProgram, WaitsForTheNetworkAtTheStartAndInPlay) {
    const Scratch machine;
    Game game(machine);
    game.Play(R"(network off
                 tap Reconnect
                 wait 1
                 until OfflineView shown 0
                 network on
                 tap Reconnect)");
    game.Play(reachTown);
    // Escape would normally close the drawer. The last tap succeeds only if the drawer is still
    // open after three of them.
    game.Play(R"(tap MenuButton
                 until Drawer shown
                 network off
                 until NoConnectionView shown
                 # Nothing is closed or asked behind it.
                 key Escape
                 key Escape
                 key Escape
                 network on
                 until NoConnectionView gone
                 tap Drawer/Settings
                 until SettingsScreen(Clone) shown)");
}

TEST_F(TheStart, SendsAnOldGameToTheStore) {
    _design.Change("config/config.json", R"("minor": *\d+)", R"("minor": 999)");
    // The constructor started the server before this change, so it starts once more with the
    // changed configuration.
    startServer();
    Game game = play();
    game.Play("tap PleaseUpgradeView/Update\nwait 1");
    EXPECT_THAT(game.Ask("wait 1"), HasSubstr("the game has ended"));
    EXPECT_THAT(game.Log(), HasSubstr("/store?id=com.quillop.Stonefall"));
}

TEST_F(TheStart, OffersANewAccountWhenTheOldOneIsRefusedAndKeepsItUntilThereIsOne) {
    play().Play(reachTown);
    // A server with other data does not know this account, which is how the refusal comes about.
    startServer("another server");
    {
        Game game = play();
        game.Play("until WrongCredentialsView shown");
        // Without a server no new account can be made, so the old one must stay on the device.
        // Back at the usual server it still works, and its count goes from 1 to 2.
        killServer();
        game.Play("tap NewAccount\nuntil Busy gone\ntap Quit\nwait 1");
        EXPECT_THAT(game.Log(), HasSubstr("Error : PUT /user/create"));
    }
    startServer();
    play().Play(reachTown);
    EXPECT_THAT(startsOfEachAccount(), testing::ElementsAre(2));

    startServer("another server");
    Game game = play();
    game.Play("tap NewAccount\nuntil Entry shown");
    game.Play(reachTown);
}

TEST_F(TheStart, GoesOnFromWhatWasPlayedOnAnotherDevice) {
    signIn("phone");
    signIn("tablet");
    Game phone = play();
    phone.Play(reachTown + std::string("wait 1\nminimise\nclock 600"));
    play("tablet").Play(reachTown + std::string("tap DeviceMismatchPopup/OK\nuntil DeviceMismatchPopup gone"));
    // There is a single account with 2 starts: the tablet went on from the phone's save instead of
    // beginning its own.
    EXPECT_THAT(startsOfEachAccount(), testing::ElementsAre(2));

    // The save has moved on elsewhere, so the return starts the phone's game anew. That is the
    // third start of the same account.
    phone.Play("restore\nuntil Entry shown");
    phone.Play(reachTown + std::string("tap DeviceMismatchPopup/OK"));
    phone.End();
    EXPECT_THAT(startsOfEachAccount(), testing::ElementsAre(3));
}

TEST_F(TheStart, AsksWhichKingdomWhenTheCloudHoldsAnotherOne) {
    signIn("phone");
    for (const char* device : {"phone", "phone", "tablet"}) play(device).Play(reachTown);
    signIn("tablet");
    play("tablet").Play("tap TwoKingdoms/TheOther\nuntil DeviceMismatchPopup/OK shown");
    // The phone had 2 starts, and the tablet, not yet signed in, had 1 in an account of its own.
    // The tablet then takes the phone's kingdom, which makes 3, and its old one stays at 1.
    EXPECT_THAT(startsOfEachAccount(), testing::UnorderedElementsAre(3, 1));
}

TEST_F(TheStart, LosesNothingWhenTheServerGoesInPlay) {
    Game game = play();
    game.Play("until LoadingScreen/Cover shown");
    killServer();
    game.Play(R"(tap SaveFailedPopup/Retry
                 wait 3
                 clock 60
                 until MaintenanceView shown)");
    startServer();
    game.Play(R"(clock 60
                 until MaintenanceView gone
                 tap SaveFailedPopup/Retry
                 wait 2
                 until SaveFailedPopup gone 0)");
    // A killed game cannot save on its way out, so the count below must have reached the server
    // before.
    game.Kill();
    EXPECT_THAT(startsOfEachAccount(), testing::ElementsAre(3)) << "the start, and the returns from two sleeps";
}

TEST_F(TheStart, BeginsAnewAtARestartAndMayBeClosedAtAnyMomentOfIt) {
    _design.AddToBaseScene(
        R"({ "name": "Again", "use": "Tappable", "RestartButton": {}, "click": { "#Again": "RestartApp" } })");
    int starts = 0;
    for (const char* moment : {"until Restart shown", "until Init shown", "until Init/Version text~\"CV 1\"",
                               "until Base shown", "until TownView shown"}) {
        SCOPED_TRACE(moment);
        Game game = play();
        game.Play(reachTown + std::string("tap Again\ntap Again\nuntil Base gone\n") + moment);
        // If the base is on the screen, the restarted game has loaded the save too and the round
        // counts 2 starts, otherwise 1. All rounds share one account, so the sum goes on: from 3,
        // such a round leads to 5.
        starts += game.Ask("until Base shown 0") == "ok" ? 2 : 1;
        EXPECT_LE(game.End(), 1);
        EXPECT_THAT(startsOfEachAccount(), testing::ElementsAre(starts));
    }
}

TEST_F(TheStart, LoadsTheLastConfirmedStateWhoeverIsKilledDuringASave) {
    int confirmed = 0;
    for (const int microseconds : {0, 1000, 2000, 4000})
        for (const bool isServerKilled : {false, true}) {
            Game game = play();
            game.Play(reachTown + std::string("minimise\nrestore"));
            // The number is higher by 2 if the interrupted save had not arrived, but was already on the device's disk.
            ASSERT_THAT(startsOfEachAccount(), testing::ElementsAre(testing::AnyOf(confirmed + 1, confirmed + 2)));
            // One below what the server holds, so that the check after the kill accepts both the
            // old and the interrupted save. If the server holds 1, this is 0, and 1 or 2 may
            // follow.
            confirmed = startsOfEachAccount()[0] - 1;

            game.Send("minimise");
            // The growing pause, from 0 to 4 milliseconds, moves the kill to different moments of
            // the save.
            std::this_thread::sleep_for(std::chrono::microseconds(microseconds));
            if (isServerKilled) killServer();
            game.Kill();
            startServer();
            ASSERT_THAT(startsOfEachAccount(), testing::ElementsAre(testing::AnyOf(confirmed + 1, confirmed + 2)));
            // The next round starts from what really survived. After 1 it expects 2, or 3 if the
            // device had already written the state with 2.
            confirmed = startsOfEachAccount()[0];
        }
}

}
