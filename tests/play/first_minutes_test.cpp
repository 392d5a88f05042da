#include "newcomer.hpp"
#include "own_design.hpp"
#include "server/local_server.hpp"

using testing::ElementsAre;

namespace {

// Leaves only one tutorial, without the steps from `first` up to `next`.
void beginWith(OwnDesign& design, const std::string& tutorial, const std::string& first, const std::string& next) {
    const std::string settings = "settings/tutorials.json";
    design.Change(settings, R"("Tutorials": \[[^\]]*\])", R"("Tutorials": [")" + tutorial + R"("])");
    design.Change(settings, '"' + first + R"(": [^]*(")" + next + R"(":))", "$1");
}

TEST(TheFirstMinutes, LeadFromAMeadowToATownThatEarnsOverNight) {
    Newcomer player;
    player.PlayUntil("BakeryTask");
    EXPECT_LT(player.Seconds, 60) << "the mill stands within the first minute";
    player.Act();
    player.Play("until TaskTab shown\nwait 1.5");
    player.Look("TaskTab");
    player.Play("tap TaskTab/Icon\nuntil Tutorial/Hint text~bakery");

    player.PlayUntil("SecondTownPopup");
    player.Play("until Header/TownName text=Ironford");
    player.PlayUntil("TownStandsPopup");
    player.Act();
    EXPECT_THAT(player.Steps, testing::IsSupersetOf({"BuildBakeryFinger", "BuildWoodcutterFinger", "BuildSawmillFinger",
                                                     "TownHallPopup", "SelectTownHallFinger", "HireHelperFinger"}));
    EXPECT_GE(player.Reads("Header/TownLevel"), 10);

    player.Play("tap LevelUpNotification/Icon\nwait 2");
    player.Look("LevelUpBonus");
    EXPECT_GE(player.Reads("Header/DiamondStock"), 60 + 10) << "the town hall has come with the wage of a helper";
    player.Play("tap LevelUpPopup/Buy\nuntil LevelUpPopup gone\nuntil ShopScreen gone 0");

    const double evening = player.Reads("Header/MoneyStock");
    player.Play("minimise\nclock 28800\nrestore\nuntil OfflineTimePopup shown\nwait 3");
    player.Look("Morning");
    player.Play("tap OfflineTimePopup/Collect\nwait 4");
    EXPECT_GT(player.Reads("Header/MoneyStock"), evening + 10e6);

    player.PlayUntil("ReachTownLevel20Popup");
    for (int turn = 0; turn < 15; ++turn) player.Act();
    player.Play("drag 200,450 120 0\nwheel -3\nwait 2");
    player.Look("Overview");
    player.Play("tap Lots/Church\ntap LotPanel/Build\nuntil ChurchGift/Amount text=+20");
    const double diamonds = player.Reads("Header/DiamondStock");
    player.Act();
    EXPECT_GE(player.Reads("Header/DiamondStock"), diamonds + 20);
}

TEST(TheFirstMinutes, GiveTheMillAlsoToAPlayerWhoLeavesBeforeTheCoinsLand) {
    Newcomer player;
    player.PlayUntil("BuildMillPopup");
    player.Play("wait 2\ntap 400,300\nwait 0.2\nminimise");
    player.LeaveAndComeBack();
    player.Play("tap Lots/Mill\ntap LotPanel/Build\nuntil BuiltPanel/Upgrade shown 2");
}

TEST(TheFirstMinutes, KeepStrayTapsFromLeadingAstray) {
    Newcomer player;
    player.PlayUntil("WelcomePopup");
    player.Play("wait 1\nkey Escape\nuntil Tutorial/Hand shown\nwait 1.5");
    const std::string farm = player.Ask("where Lots/Farm");
    for (const char* other : {"Lots/Well", "Lots/TownHall", "MenuButton"})
        player.Play("tap " + player.Ask(std::string("where ") + other));
    player.Play("drag 270,700 -200 -200\nwheel -5\nwait 1");
    EXPECT_EQ(player.Ask("where Lots/Farm"), farm);
    EXPECT_FALSE(player.Sees("LotPanel/Build") || player.Sees("CloseMenu"));

    player.Play("key Escape\nuntil Tutorial/Hand gone\ntap Stay\nuntil Tutorial/Hand shown\nwait 1.5");
    player.Look("Lot");
    player.Play("tap Lots/Farm\nwait 1.5\ntap 60,620\nwait 1");
    EXPECT_TRUE(player.Sees("LotPanel/Build")) << "a tap on the ground does not take the panel away";
    player.Look("Panel");
    player.PlayUntil("UpgradeFarmFinger");
    player.Play("wait 1");
    const std::string button = player.Ask("where BuiltPanel/Upgrade");
    player.Play("drag 400,850 -300 0\nwheel -3\nwait 1");
    EXPECT_EQ(player.Ask("where BuiltPanel/Upgrade"), button) << "the row is held while the finger points at it";
}

// The player closes the game when a tutorial step has appeared, and again right after the next tap.
TEST(TheFirstMinutes, GoOnWhereverThePlayerHasLeftThem) {
    Newcomer player;
    for (const char* step : {"WelcomePopup", "BuildFarmFinger", "UpgradeFarmFinger", "BuildMillPopup"}) {
        player.PlayUntil(step);
        player.LeaveAndComeBack();
        player.PlayUntil(step);
        player.Act();
        player.LeaveAndComeBack();
    }
    EXPECT_GE(player.Reads("Header/MoneyStock"), 288) << "the advisor's coins were still on their way";
    player.PlayUntil("BakeryTask");
    EXPECT_THAT(player.Steps, ElementsAre("WelcomePopup", "BuildFarmFinger", "HarvestPopup", "UpgradeFarmFinger",
                                          "BuildMillPopup", "BuildMillFinger", "LookAroundPopup"));
}

TEST(TheFirstMinutes, LeadOnWhoeverIsQuickerThanTheFinger) {
    Newcomer player;
    player.PlayUntil("BuildMillPopup");
    player.Play("wait 2\ntap 400,300\nwait 0.6\ntap Lots/Mill\nwait 0.5\ntap LotPanel/Build");
    player.PlayUntil("BakeryTask");
    EXPECT_THAT(player.Steps, testing::Not(testing::Contains("BuildMillFinger")));
    player.Play("tap MenuButton\nwait 1\ntap CloseMenu");

    player.PlayUntil("SelectTownHallFinger");
    player.Play("wait 1.5\ntap " + player.Ask("where Tutorial/Finger") + "\nwait 0.15\ntap Lots/Church");
    player.MaxSeconds = player.Seconds + 90;
    player.PlayUntil("KingdomMapPopup");
}

TEST(TheFirstMinutes, LetTheMenuBeClosedThatWasOpenedWhileTheAdvisorBeganToSpeak) {
    const Scratch machine;
    OwnDesign design{machine};
    beginWith(design, "FirstTownTutorial", "WelcomePopup", "BuildMillPopup");
    for (const std::string wayOut : {"tap CloseMenu", "tap 520,700", "drag 400,500 -300 0"}) {
        SCOPED_TRACE(wayOut);
        Game game(machine, {"--design", design.Folder()}, Game::Player::New);
        game.Play(R"(
            until Lots shown 30
            until LoadingScreen/Cover gone 30
            press 20,500
            press 100,500
            until BuildMillPopup shown
            press 400,500
            release 400,500
            until BuildMillPopup gone
            wait 0.5
            until Drawer shown 0)");
        game.Play(wayOut + "\nuntil Drawer gone\nuntil BuildMillPopup shown");
    }
}

TEST(TheAdvisor, GivesTheMaterialForTheSecondTownBeforeThePlayerCanTapAndSpeaksOfItsMineOnlyThere) {
    const Scratch machine;
    OwnDesign design{machine};
    const std::string settings = "settings/tutorials.json";
    beginWith(design, "KingdomTutorial", "KingdomMapPopup", "BuildSecondTownFinger");
    design.Change("settings/unlocks.json", R"(\{ "TutorialFinishedCondition": \{ "_tutorialID": "KingdomMap.*\})",
                  "null");
    design.Change("settings/conditions.json", R"("TutorialFinishedCondition": \{ "_tutorialID": "OpenMapFinger" \})",
                  R"("ConditionSet": {})");
    design.Change("config/config.json", R"("buildCost": 9)", R"("buildCost": 8)");  // that of Gearwick
    const auto play = [&] { return Game(machine, {"--design", design.Folder()}, Game::Player::New); };
    const std::string onMap = "until Spots shown 30\nuntil LoadingScreen/Cover gone 30\n";
    const std::string toMap = "tap MenuButton\ntap Travel/Entry\n" + onMap;
    const std::string inTown = "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\n";
    {
        Game game = play();
        game.Play(inTown + toMap + "until MaterialStock text=8 0");
        const std::string gearwick = game.Ask("where Gearwick/Reachable");
        game.Play("key Escape\ntap Stay\npress " + gearwick + "\nrelease " + gearwick);
        game.Play("wait 1\nuntil MaterialStock text=8 0\nuntil BuildTownPopup gone 0");
    }
    // In an earlier version the player could spend the material on another town.
    design.Change(settings, R"("Tutorials": \["KingdomTutorial"\])", R"("Tutorials": [])");
    play().Play(onMap + "tap Gearwick/Reachable\nuntil Gearwick/Countdown shown\nuntil MaterialStock text=0");
    design.Change(settings, R"("Tutorials": \[\])", R"("Tutorials": ["KingdomTutorial"])");

    Game game = play();
    game.Play(onMap + "tap Ironford/Reachable\nuntil SecondTownWaitTask shown\nclock 300");
    game.Play("tap Ironford/Finish\nwait 1\ntap Ironford/Built\nuntil Header/TownName text=Ironford 30");
    game.Play("until LoadingScreen/Cover gone 30\n" + toMap + "tap Gearwick/Finish\nwait 1\ntap Gearwick/Built");
    game.Play("until Header/TownName text=Gearwick 30\nuntil LoadingScreen/Cover gone 30\nwait 3");
    game.Play("until SecondTownPopup gone 0\n" + toMap + "tap Ironford/Built\nuntil SecondTownPopup shown 30");
}

// Two devices of one player, to whom the advisor has a time warp to give.
class TheAdvisorsTimeWarp : public testing::Test {
protected:
    TheAdvisorsTimeWarp() {
        beginWith(_design, "TownHallTutorial", "TownHallPopup", "TimeWarpGift");
        for (const char* device : {"phone", "tablet"})
            engine::Files(_machine / device).Write("preferences.json", R"({"SocialConnectOnStart":1})");
    }

    Game play(const std::string& device) {
        return Game(_machine,
                    {"--server", _server.Address(), "--data", _machine / device, "--design", _design.Folder()},
                    Game::Player::New);
    }
    static void expectWarps(Game& game, const std::string& count) {
        game.Play("tap MenuButton\ntap Shop/Entry\nuntil TownWarpItem shown\nwait 0.5");
        EXPECT_THAT(game.Ask("text TownWarpItem"), testing::StartsWith(count));
        game.Play("tap ShopScreen/Back\nuntil ShopScreen gone");
    }

    const std::string _inTown = "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\n";
    const std::string _meet = "until TimeWarpGift shown 10\nwait 2\n";
    const std::string _collect = "tap TimeWarpGift/Collect\nwait 1\n";
    const Scratch _machine;
    OwnDesign _design{_machine};
    const server::LocalServer _server{{_machine / "server", _machine / "keys", "design"}};
};

TEST_F(TheAdvisorsTimeWarp, IsGivenWhenItIsCollectedAndOnlyOnce) {
    const std::string none = "Time warp", one = "You have 1 ";
    play("phone").Play(_inTown + _meet);
    {
        Game killed = play("phone");
        killed.Play(_inTown);
        expectWarps(killed, none);
        killed.Play(_meet + _collect);
        killed.Kill();
    }
    Game phone = play("phone");
    phone.Play(_inTown);
    expectWarps(phone, none);
    phone.Play(_meet);
    {
        Game tablet = play("tablet");
        tablet.Play(_inTown + "tap DeviceMismatchPopup/OK\n" + _meet + _collect);
        expectWarps(tablet, one);
    }
    phone.Play(_collect + "minimise\nwait 1\nrestore\nuntil Entry shown\n" + _inTown + "tap DeviceMismatchPopup/OK");
    expectWarps(phone, one);
    phone.End();

    Game later = play("phone");
    later.Play(_inTown);
    expectWarps(later, one);
    later.Play("wait 3\nuntil TimeWarpGift gone 0");
}

TEST(TheAdvisor, DoesNotPointAtATimeWarpThatThePlayerHasUsedInTheShop) {
    const Scratch machine;
    OwnDesign design{machine};
    beginWith(design, "TownHallTutorial", "TownHallPopup", "TimeWarpGift");
    Game game(machine, {"--design", design.Folder()}, Game::Player::New);
    game.Play(R"(
        until TimeWarpGift shown 60
        wait 2
        tap TimeWarpGift/Collect
        until UseTimeWarpHint shown
        tap Lots/Farm
        tap LotPanel/Build
        tap MenuButton
        tap Shop/Entry
        tap TownWarpItem/Contents/Action/Use
        tap TownTimeWarpPopup/Use
        tap TownAfterTimeWarpPopup/Collect
        tap ShopScreen/Back
        until ShopScreen gone
        wait 8
        until UseTimeWarpHint gone 0)");
}

}
