#include "household.hpp"

namespace {

const std::string inTown = "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\n";
const std::string onMap = "until Spots shown 30\nuntil LoadingScreen/Cover gone 30\n";
const std::string chooseName = "tap MenuButton\ntap Drawer/Account\ntap Editor/Done\nuntil AccountScreen gone\n";
const std::string fightBegins = "until FightStart/Call shown 40\nuntil FightStart/Call gone\nwait 1\n";
const std::string seeResult = "until FightEndPopup/Continue shown 60\n";
const std::string goOn = "tap FightEndPopup/Continue\n";
const std::string takeChest = goOn + "wait 0.6\ntap TakeChest\n";
const std::string giveUp = fightBegins + "tap SettingsButton\ntap GiveUp\ntap Concede\n";

// A player with cheat keys. The test can read the fights from the server's database.
struct Fighter : Household {
    Fighter() { Options = {"--cheats"}; }

    // Returns one letter for each match, in their order: W won, L lost, O not finished.
    std::string Matches() {
        std::string all;
        for (const std::string& match : Database().All<std::string>(R"(
                SELECT CASE winner WHEN challenger THEN 'W' WHEN opponent THEN 'L' ELSE 'O' END FROM matches
                WHERE challenger IN (SELECT id FROM accounts) ORDER BY rowid)"))
            all += match;
        return all;
    }
};

TEST(AFighter, WinsLosesConcedesAndCancelsAndGetsEachRewardOnce) {
    Fighter home;
    Game game = home.Start();
    game.Play(inTown + chooseName);
    int points = 1200;
    int experience = 0;
    const auto count = [&] {
        points += std::stoi(game.Ask("text PointsAmount"));
        experience += std::stoi(game.Ask("text ExperienceAmount"));
    };

    game.Play("tap FightPanel/Troops\ntap Arena/Fight\nuntil BigVersus shown 30\nkey Escape\nwait 1");
    game.Play("until GiveUp gone 0\nuntil OpponentCard text~Place\nkey W\n" + seeResult);
    count();
    EXPECT_GT(points, 1200);
    game.Play("key Escape\nwait 0.6\nkey Escape\nuntil LoadingScreen/Cover shown 1");
    EXPECT_THAT(game.Ask("tree FightEndPopup 0"), testing::StartsWith("FightEndPopup")) << "the battlefield flashes up";
    game.Play(inTown + "tap FightPanel/Fight\nkey L\n");
    game.Play("until FightEndPopup/Result shown 60\ntap FightEndPopup\nuntil FightEndPopup/Continue shown 1\nwait 0.5");
    count();
    game.Play(goOn + inTown + "tap FightPanel/Fight\n" + giveUp + seeResult);
    count();
    game.Play(goOn + inTown);

    game.Play("tap FightPanel/Fight\nuntil OwnCard/Score text=" + std::to_string(points) + " 2\ntap Rival/Cancel");
    game.Play(
        "tap FightPanel/Fight\nwait 2\nkey Escape\nuntil MatchmakingScreen gone 1\nwait 5\ntap FightPanel/Troops");
    game.Play("until ExperienceCounter text=" + std::to_string(experience) +
              "\nuntil ChestsNews text=\"1 of 3 slots\"");
    EXPECT_EQ(home.Matches(), "WLL");
}

// The second tap comes when the first one has already opened something else.
void doubleTap(Game& game, const std::string& button) {
    game.Play("until " + button + " shown\nwait 1");
    const std::string pixel = game.Ask("where " + button);
    const std::string tap = "press " + pixel + "\nrelease " + pixel + '\n';
    game.Play(tap + "wait 0.15\n" + tap);
}

TEST(AFighter, CanCancelTheSearchAfterADoubleTapOnTheFightButton) {
    Fighter home;
    Game game = home.Start();
    game.Play(inTown + chooseName);
    doubleTap(game, "FightPanel/Fight");
    game.Play("wait 0.6\ntap Rival/Cancel\nuntil MatchmakingScreen gone 1\nwait 3");
    EXPECT_EQ(home.Matches(), "");
}

TEST(AFighter, DoesNotCancelTheSearchByADoubleTapOnTheNameInAWideWindow) {
    Fighter home;
    Game game = home.Start();
    game.Play(inTown +
              "resize 1280x720\nwait 1\ntap FightPanel/Fight\nuntil AdvicePopup shown\nwait 1\ntap AdvicePopup");
    doubleTap(game, "Editor/Done");
    game.Play(fightBegins);
}

TEST(AFighter, StartsNoFightWithATapMeantForThePanelThatHasJustClosed) {
    Fighter home;
    Game game = home.Start();
    game.Play(inTown + chooseName + "until FightPanel/Fight shown\nwait 1");
    const std::string pixel = game.Ask("where FightPanel/Fight");
    game.Play("tap Lots/Mill\nuntil FightPanel/Fight gone\nwait 1\nkey Escape\nuntil FightPanel/Fight shown\nwait 0.4");
    game.Play("tap " + pixel + "\nwait 1\nuntil MatchmakingScreen gone 0\ntap " + pixel +
              "\nuntil MatchmakingScreen shown 1");
}

TEST(AFighter, StartsNoFightWithTapsMeantForUpgradesInAWideWindow) {
    Fighter home;
    Game game = home.Start();
    game.Play(inTown + chooseName +
              "resize 1280x720\nkey 5\nwait 1\ntap Lots/Farm\ntap Build\nuntil Upgrade shown\nwait 1");
    const std::string pixel = game.Ask("where Upgrade");
    const std::string tap = "press " + pixel + "\nrelease " + pixel + "\nwait 0.5\n";
    game.Play(tap + tap + "key Escape\nwait 0.3\n" + tap + "until MilitaryScreen gone 0\nwait 0.5");
    game.Play(tap + tap + "until MatchmakingScreen gone 0\nuntil Arena/Fight shown\nwait 0.5\n" + tap +
              "until MatchmakingScreen shown 1");
}

TEST(AFighter, EndsTheFightBeforeANewConfigurationRestartsTheGame) {
    Fighter home;
    home.UseOwnDesign();
    Game game = home.Start();
    game.Play(inTown + chooseName + "tap FightPanel/Fight\n" + fightBegins);
    home.PublishConfiguration();
    game.Play("minimise\nrestore\nwait 3\nkey W\n" + seeResult + takeChest + "until Entry shown 30\n" + inTown);
    EXPECT_EQ(home.Matches(), "W");
}

TEST(AFighter, WithoutAFreeSlotLeavesTheChestOrBuysOneThroughTheShop) {
    Fighter home;
    Game game = home.Start();
    game.Play(inTown + chooseName + "tap MenuButton");
    for (int chest = 0; chest < 3; ++chest) game.Play("tap Cheats/AddChest1\nwait 0.3");
    const std::string win = "key W\ntap FightPanel/Fight\n" + seeResult + goOn + "wait 0.6\n";
    game.Play("tap CloseMenu\nuntil FightPanel/Prize text~full\n" + win + "tap LeaveChest\n" + inTown);

    game.Play("key W\ntap FightPanel/Fight\nuntil FightEndPopup/Won shown 60");
    for (int turn = 0; turn < 60; ++turn) game.Play("tap FightEndPopup\nkey Escape\nwait 0.05");
    game.Play("until LeaveChest shown 0\ntap LeaveChest\n" + inTown);

    game.Play(win + "key Escape\nuntil BuySlot shown");
    const std::string pixel = game.Ask("where BuySlot");
    for (int tap = 0; tap < 4; ++tap) game.Play("tap " + pixel + "\nwait 0.4\nuntil ShopScreen gone 0");
    game.Play("wait 0.4\ntap BuySlot\nuntil ShopScreen shown");
    game.Play("key D\nkey Escape\nuntil Description text~1000\nkey Escape\nuntil BuySlot shown");
    const int price = std::stoi(game.Ask("text SlotPrice"));
    game.Play("tap BuySlot\n" + inTown + "until DiamondStock text=" + std::to_string(1000 - price));
    game.Play("tap FightPanel/Troops\nuntil ChestSlot[3]/Tile shown");
}

TEST(AFighter, IsAskedAgainAboutAChestWithoutASlotAndGetsThatChestInTheNewSlot) {
    Fighter home;
    std::string chest;
    {
        Game game = home.Start();
        game.Play(inTown + chooseName + "tap MenuButton");
        for (int count = 0; count < 3; ++count) game.Play("tap Cheats/AddChest1\nwait 0.3");
        game.Play("tap Cheats/AddChest3\nwait 0.3\ntap CloseMenu\nkey W\ntap FightPanel/Fight\n" + seeResult);
        chest = game.Ask("text ChestName");
        game.Play(goOn + "wait 0.6\nuntil BuySlot shown");
    }
    Game game = home.Start();
    game.Play(inTown + "key D\nuntil UnclaimedChestPopup/Question text~\"" + chest + ": no slot is free\"");
    game.TapTwice("UnclaimedChestPopup/Buy");
    game.Play("until UnclaimedChestPopup gone\nuntil DiamondStock text=900\ntap FightPanel/Troops");
    game.Play("until ChestSlot[3]/Tile text~\"" + chest + "\"\nuntil ChestSlot[4]/NewSlot shown");
}

TEST(AFighter, WhoseGameIsKilledHasLostThatFightAndNothingElse) {
    Fighter home;
    {
        Game game = home.Start();
        game.Play(inTown + chooseName + "key E\ntap FightPanel/Fight\n" + fightBegins);
        game.Kill();
    }
    EXPECT_EQ(home.Matches(), "O");
    home.Start().Play(inTown + "wait 2\ntap FightPanel/Troops\nuntil ExperienceCounter text=1000");
    EXPECT_EQ(home.Matches(), "L");
}

TEST(AFighter, WhoseGameIsKilledOnTheResultPageKeepsChestAndExperienceOnce) {
    Fighter home;
    std::string experience;
    {
        Game game = home.Start();
        game.Play(inTown + chooseName + "tap FightPanel/Fight\nkey W\n" + seeResult);
        experience = std::to_string(std::stoi(game.Ask("text ExperienceAmount")));
        game.Kill();
    }
    const std::string hasBoth = inTown + "tap FightPanel/Troops\nuntil ExperienceCounter text=" + experience +
                                "\nuntil ChestsNews text=\"1 of 3 slots\"";
    home.Start().Play(hasBoth);
    home.Start().Play(hasBoth);
    EXPECT_EQ(home.Matches(), "W");
}

TEST(AFighter, IsNotStrandedWhenTheServerIsAwayAtTheSearchInTheFightAndAtTheReport) {
    Fighter home;
    home.UseAnotherServer();
    Game game = home.Start();
    game.Play(inTown + chooseName + "wait 3");  // the name is saved meanwhile
    home.Answer("/", 503, "away");
    game.Play("tap FightPanel/Fight\nuntil SearchTime text=00:06\ntap Rival/Cancel\ntap FightPanel/Fight\nwait 4");
    home.AnswerProperly();
    game.Play(fightBegins);
    home.Answer("/", 503, "away");
    game.Play("wait 5\nkey W\nuntil Reporting shown\n" + seeResult + "until PointsName text~follow");
    game.Play("tap SaveFailedPopup/Close\nuntil SaveFailedPopup gone");
    home.AnswerProperly();
    game.Play(takeChest + inTown + "wait 25");
    EXPECT_EQ(home.Matches(), "W");
}

TEST(AFighter, WhoseReportFailsHasWonNevertheless) {
    Fighter home;
    home.UseAnotherServer();
    {
        Game game = home.Start();
        game.Play(inTown + chooseName + "tap FightPanel/Fight\n" + fightBegins);
        home.Answer("/match/finish", 500, "out of order");
        game.Play("key W\n" + seeResult + "until PointsName text~follow");
        game.Kill();
    }
    EXPECT_EQ(home.Matches(), "O");
    home.AnswerProperly();
    home.Start().Play(inTown + "wait 2\ntap FightPanel/Troops\nuntil ChestsNews text=\"1 of 3 slots\"");
    EXPECT_EQ(home.Matches(), "W");
}

TEST(AFighter, KeepsControlOfTheFightWithoutANetwork) {
    Fighter home;
    Game game = home.Start();
    game.Play(inTown + chooseName + "tap FightPanel/Fight\n" + fightBegins);
    game.Play("network off\nwait 12\nuntil NoConnectionView gone 0\ntap SettingsButton\ntap GiveUp\ntap Concede");
    game.Play(seeResult + goOn + "until NoConnectionView shown 30");
}

TEST(AFighter, WhoHasPlayedOnAnotherDeviceGoesOnFromThereBeforeTheFightAndLosesNone) {
    Fighter home;
    home.UseAnotherServer();
    home.Start("phone").Play(inTown + chooseName);
    copy(home.Machine / "phone", home.Machine / "tablet", std::filesystem::copy_options::recursive);
    const engine::Files tablet(home.Machine / "tablet");
    const std::regex device(R"("DEVICE_ID":"[^"]+)");
    tablet.Write("preferences.json", std::regex_replace(tablet.Read("preferences.json"), device, "$&0"));

    Game phone = home.Start("phone");
    phone.Play(inTown);
    home.Start("tablet").Play(inTown + "tap DeviceMismatchPopup/OK");
    phone.Play("tap FightPanel/Fight\ntap DeviceMismatchPopup/OK\nwait 3");
    EXPECT_EQ(home.Matches(), "");
    phone.Play("tap FightPanel/Fight\n" + fightBegins);
}

TEST(AFighter, MeetsAHostileOpponentUnharmed) {
    Fighter home;
    home.UseAnotherServer();
    home.Database().Run(R"(UPDATE players SET name = '<color=red>{0}<sprite=2>', picture = '/nowhere.png',
        defence = '{"Deck":[{"Id":"Dragon","Level":1},{"Id":"Tank","Level":2000000000},null]}')");
    Game game = home.Start();
    game.Play(inTown + chooseName +
              "tap FightPanel/Fight\nuntil OpponentCard/PlayerName text=<color=red>{0}<sprite=2> 30");
    game.Play(fightBegins + "wait 10\nkey W\n" + seeResult + takeChest + inTown);
}

// A fighter on the map, who can reach the enemy town Mistmere.
struct Conqueror : Fighter {
    Conqueror() { Options.insert(Options.end(), {"--scene", "MainRegion"}); }

    void ReachMistmere(Game& game) {
        game.Play(onMap + "key B\nkey B\ndrag 270,300 0 120\nwait 2\ntap Mistmere/OutOfReach");
        game.Play("until BuildTownsFirst shown\nkey Escape\nuntil BuildTownsFirst gone");
        game.Play("tap Gearwick/Reachable\ntap BuildTownPopup/Build");
        game.Play(
            "until Gearwick/Countdown shown\nclock 300\nuntil Gearwick/Finish shown\nwait 1\ntap Gearwick/Finish");
    }
};

TEST(AnEnemyTown, IsConqueredFromTheMapAndAConcessionDoesNotCarryOverToTheFightButton) {
    Conqueror home;
    Game game = home.Start();
    home.ReachMistmere(game);
    game.Play("tap Mistmere/InReach\nuntil MatchmakingScreen/Enemy text~Grimscale\n" + giveUp + seeResult + goOn +
              onMap);
    game.Play("tap MenuButton\ntap Military/Entry\ntap Arena/Fight\nuntil AdvicePopup text~name\ntap AdvicePopup");
    game.Play("key Escape\nuntil AccountScreen gone\ntap Mistmere/InReach\nkey W\n" + seeResult);
    game.Play("until PointsLine gone 0\n" + takeChest + onMap +
              "until Mistmere/Victory shown\nuntil Mistmere/Reachable/Cloth shown");
    EXPECT_EQ(home.Matches(), "");
}

TEST(AnEnemyTown, StaysConqueredAndPaysOnceWhenTheGameIsKilledWhileTheResultIsShown) {
    Conqueror home;
    std::string experience;
    {
        Game game = home.Start();
        home.ReachMistmere(game);
        game.Play("tap Mistmere/InReach\nkey W\n" + seeResult);
        experience = game.Ask("text ExperienceAmount").substr(1);  // without the plus sign
        game.Kill();
    }
    for (int start = 0; start < 2; ++start) {
        Game game = home.Start();
        game.Play(onMap + "until Mistmere/Reachable/Cloth shown\nwait 2\ntap MenuButton\ntap Military/Entry\n" +
                  "until ExperienceCounter text=" + experience + "\nuntil ChestsNews text=\"1 of 3 slots\"");
        game.Kill();
    }
}

}
