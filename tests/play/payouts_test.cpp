/*
 * Plays through the ways in which a town pays out or charges: earnings during absence, helpers,
 * time warps, films, level rewards and blueprints. The scripts drive a running game, and the tests
 * compare the stocks in its header before and after. The first test starts the game three times
 * with one machine, so that it sees what a restart keeps. The others begin with a town whose save
 * was edited between two runs of the game.
 */
#include <regex>

#include "game.hpp"
#include "server/database.hpp"

namespace {

// These are plain character pointers, so a script that joins them must begin with a std::string;
// two pointers cannot be added.
constexpr auto reachTown = "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\n";
constexpr auto buildFarm = "tap Lots/Farm\ntap LotPanel/Build\nuntil BuiltPanel/Upgrade shown\n";
constexpr auto sleepEightHours = "minimise\nclock 28800\nrestore\nuntil OfflineTimePopup/Collect shown 10\n";

// stoi reads the leading digits and ignores the rest, so 115K would give 115. Compare only numbers
// that are displayed in full. A text that does not start with a number throws.
int numberOn(Game& game, const std::string& name) { return std::stoi(game.Ask("text " + name)); }

// Changes a value in the save game, if the player would need days to reach it. The database contains the save game as a
// string, so its quotes are escaped.
void changeSave(const Scratch& machine, const std::string& member, const std::string& value) {
    server::Database database(machine / "data/server/server.sqlite");
    const std::string save = *database.First<std::string>("SELECT json FROM saves WHERE key = 'LocalData'");
    // The member is itself part of the regex, so braces and backslashes in it need escapes. The
    // old value is taken to end at the next comma: it must contain none, and another member must
    // follow. The group is written $01 because the value may start with a digit: $01500 is group 1
    // and then 500, while $1500 would be read as group 15 and then 00.
    const std::string changed = std::regex_replace(save, std::regex("(" + member + R"(\\":)[^,]*)"), "$01" + value,
                                                   std::regex_constants::format_first_only);
    // This returns from changeSave before anything is written, but the caller goes on.
    ASSERT_NE(changed, save) << member;
    database.Run("UPDATE saves SET json = ? WHERE key = 'LocalData'", changed);
}

// A player whose farm has worked for a night. The player has 500 diamonds, a time warp and the blueprint of the farm.
class AGrownTown : public testing::Test {
protected:
    AGrownTown() {
        Game first(_machine, {"--data", _machine / "data"});
        first.Play(std::string(reachTown) + buildFarm + sleepEightHours + "tap Collect\nuntil OfflineTimePopup gone");
        // The game must have ended before its save is edited, and the second game must start after
        // that, or it would not read the new values.
        first.End();
        changeSave(_machine, "HardCurrencyStock", "500");
        changeSave(_machine, R"(TownTimeWarp\\":\{\\"Amount)", "1");
        changeSave(_machine, "UnlockedParts", "[0,1,2,3]");
        _game.emplace(_machine, std::vector<std::string>{"--data", _machine / "data"});
        _game->Play(std::string(reachTown) + "clock 400\ntap OfflineTimePopup/Collect\nwait 5");
    }

    int diamonds() { return numberOn(*_game, "Header/DiamondStock"); }

    const Scratch _machine;
    // It is optional because the second game can start only after the edits in the constructor.
    // Standing after _machine, it is destroyed before it.
    std::optional<Game> _game;
};

}

TEST(ThePlayerWhoComesBack, FindsTheEarningsAlsoAfterClosingTheWindowOverThem) {
    const Scratch machine;
    {
        Game game(machine);
        game.Play(std::string(reachTown) + buildFarm + "minimise\nclock 30\nrestore\nwait 2.5");
        const int before = numberOn(game, "Header/MoneyStock");
        game.Play("wait 1\nuntil OfflineTimePopup gone 0");
        // The numbers fit a farm that earns 2 a second: 30 seconds give 60. Eight hours, 28800
        // seconds, give 57600, in which the next start finds 576, and twice that, 115200, is shown
        // as 115K after the film.
        EXPECT_GE(numberOn(game, "Header/MoneyStock"), before + 60);
        game.Play(std::string(sleepEightHours) + "until Absence text~08:00:0");
        // The game ends while the popup is still open, so the next start must offer the same
        // earnings again.
        EXPECT_EQ(game.End(), 0);
    }
    {
        Game game(machine);
        // Refusing the film brings the offer back. During the film, Escape must not close it, or
        // the later tap on LocalAd/Collect would find nothing. The level is still 0 here, and the
        // third start expects 14 and no popup, so the earnings are kept and not offered twice.
        game.Play(std::string(reachTown) + R"(until MoneyGain text~576
            until Header/TownLevel text=0
            tap Watch
            until VideoAdAlertPopup shown
            until OfflineTimePopup/Collect gone
            tap VideoAdAlertPopup/NotNow
            until VideoAdAlertPopup gone
            until OfflineTimePopup/Collect shown
            tap Watch
            tap VideoAdAlertPopup/Agree
            until LocalAd shown
            key Escape
            key Escape
            wait 5
            tap LocalAd/Collect
            until MoneyGain text=115K)");
        EXPECT_EQ(game.End(), 0);
    }
    Game game(machine);
    game.Play(std::string(reachTown) + "wait 1\nuntil OfflineTimePopup gone 0\nuntil Header/TownLevel text=14");
}

TEST_F(AGrownTown, HiresItsHelpersAndWarpsTime) {
    const int before = diamonds();
    _game->Play(R"(tap Lots/Farm
        tap TownHallButton
        wait 1
        tap Fold
        wait 1
        tap Foldout/ForemanRow/Hire
        tap UnlockDistributeWorkers/Buy
        tap Foldout/ForemanRow/Use
        tap UseWorkerManagerPopup/Use
        tap Foldout/ForemanRow/AtWork
        until WorkerManagerAlreadyInUsePopup/Time text~11:59
        key Escape
        tap Foldout/MasterBuilderRow/Hire
        until UnlockMultiBuild/Buy shown
        wait 1)");
    // The place is asked for once, before the first tap, so that the second tap hits the same spot
    // even when the popup is already closing.
    const std::string hire = _game->Ask("where UnlockMultiBuild/Buy");
    _game->Play("tap " + hire + "\nwait 0.15\ntap " + hire + "\nwait 1");
    EXPECT_EQ(_game->Ask("until Foldout shown 0"), "ok") << "a double tap does not reach the town behind the popup";
    // This is the sum for both helpers, so a double tap that paid twice would show here.
    EXPECT_EQ(diamonds(), before - 120);
    // The stock of x1 is the one that the fixture wrote into the save. Once it is used, the row
    // offers a purchase instead.
    _game->Play(R"(tap Foldout/MasterBuilderRow/Use
        tap TownMultiBuildPopup/Use
        until MasterBuilderRow/UsePrice text=20
        until TimeWarpRow/Stock text=x1
        tap TimeWarpRow/Use
        tap TownTimeWarpPopup/Use
        until TimeWarpEffect shown
        until TimeWarpRow/Stock gone
        tap TownAfterTimeWarpPopup/Collect
        until Header/MoneyStock text~M
        until TimeWarpRow/Buy text=90
        tap TimeWarpRow/Buy
        until TownTimeWarpPopup/Buy text=90
        until TownTimeWarpPopup/Use gone 0
        wait 6)");
    const int beforeWarp = diamonds();
    // Two taps may cost only one warp. The price rises from 90 to 110 after it, so a second
    // purchase would also show in the difference.
    _game->TapTwice("TownTimeWarpPopup/Buy");
    _game->Play("until TownAfterTimeWarpPopup/Collect shown");
    EXPECT_EQ(diamonds(), beforeWarp - 90);
    // The clock moves by 43200 seconds, the twelve hours of which the foreman's popup showed
    // 11:59, so his work must be over.
    _game->Play(R"(tap TownAfterTimeWarpPopup/Collect
        until TownAfterTimeWarpPopup gone
        until TimeWarpRow/Buy text=110
        clock 43200
        tap OfflineTimePopup/Collect
        until Foldout/ForemanRow/AtWork gone
        wait 1
        tap 60,200
        tap TownHallButton
        until Fold shown
        until Foldout gone 0)");
}

TEST_F(AGrownTown, TakesTheBonusesAtItsEdge) {
    const int before = diamonds();
    _game->Play(R"(tap LevelUpNotification/Icon
        tap LevelUpPopup/Close
        until LevelUpPopup gone
        tap LevelUpNotification/Icon
        until LevelUpPopup/Buy shown)");
    // The price is read from the button, so the test holds for whatever the balance asks.
    const int price = numberOn(*_game, "LevelUpPopup/Buy/Number");
    _game->Play("tap LevelUpPopup/Buy\nuntil LevelUpNotification gone");
    EXPECT_EQ(diamonds(), before - price);

    _game->Play("tap VideoAdBonusNotification/Icon");
    _game->Play("tap VideoAdBonusPopup/Watch\ntap VideoAdAlertPopup/Agree\ntap LocalAd/Skip\nuntil LocalAd gone");
    // With the film above, these two make three, after which the popup offers no more. The clock
    // skips the pause of less than 30 seconds between films.
    for (int film = 1; film < 3; ++film)  // the game asks for consent only the first time
        _game->Play(R"(until VideoAdBonusPopup/Watch/Wait text~00:2
            clock 30
            until VideoAdBonusPopup/Watch/Text shown
            tap VideoAdBonusPopup/Watch
            tap LocalAd/Skip
            until LocalAd gone)");
    _game->Play(R"(until VideoAdBonusPopup/Description text~now
        until VideoAdBonusPopup/Watch gone
        until VideoAdBonusPopup/Time text~11:58
        key Escape
        wait 5)");
    // The answer has the form x,y, and stoi stops at the comma, so this is the horizontal place.
    const auto tabsPlace = [&] { return std::stoi(_game->Ask("where VideoAdBonusNotification/Icon")); };
    const int strip = tabsPlace();
    // Of 43200 seconds, the two pauses above took 60 and this takes 43088, which leaves 52, less
    // the waits. That is within the last minute, and the 60 seconds allowed below suffice for the
    // rest.
    _game->Play("clock 43088\ntap OfflineTimePopup/Collect\nwait 8");
    EXPECT_LT(tabsPlace(), strip - 100);  // during the last minute, the tab slides out
    _game->Play("until VideoAdBonusNotification/Text text~Watch 60\nwait 4");
    EXPECT_EQ(tabsPlace(), strip);
}

TEST_F(AGrownTown, AssemblesABlueprint) {
    const int before = diamonds();
    _game->Play(R"(until MenuButton/Badge shown
        tap MenuButton
        tap Blueprints
        tap BluePrintRow/Assemble
        tap BluePrintRow/Hurry
        until FinishBlueprintAssemblyPopup/Buy text~6
        tap FinishBlueprintAssemblyPopup/Buy
        tap BluePrintRow/Claim
        until BluePrintRow/Claimed shown
        tap BluePrintsScreen/Back
        until BluePrintsScreen gone
        tap MenuButton
        until Drawer/Blueprints shown
        until Drawer/Blueprints/Badge gone)");
    // Only the hurrying costs diamonds; assembling and claiming must leave the stock alone.
    EXPECT_EQ(diamonds(), before - 6);
}
