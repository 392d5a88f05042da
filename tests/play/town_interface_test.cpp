#include "game.hpp"

TEST(TheTown, GrowsFromItsFirstFarmToAMillAndItsFirstLevel) {
    const Scratch machine;
    {
        Game game(machine);
        game.Play(R"(until Lots shown 30
            until LoadingScreen/Cover gone 30
            until Header/TownName text=Millbrook
            until Header/MoneyStock text=50
            tap Lots/Mill
            tap LotPanel/Build
            until LotPanel/Note text="Farm must reach level 5"
            tap LotPanel/Requirements/Icon
            until LotPanel/Name text=Farm
            tap LotPanel/Build
            until BuiltPanel/ProducerLevel text="Level 1"
            tap BuiltPanel/Upgrade
            until BuiltPanel/Offer shown
            until BuiltPanel/Offer gone 8
            wait 80)");
        for (int level = 2; level <= 5; ++level) game.Play("tap BuiltPanel/Upgrade");
        game.Play(R"(until BuiltPanel/ProducerLevel text="Level 5"
            until LevelUpEffect shown 30
            until Header/TownLevel text=1
            drag BuiltPanel/Levels/Level -150 0
            tap Header/Diamonds
            tap BuiltPanel/Name
            wait 30
            until BuiltPanel/Name shown 0.1
            until BuiltPanel/Name text=Farm 0.1
            tap Lots/Mill
            until LotPanel/Requirements/Done shown
            tap LotPanel/Build
            until BuiltPanel/Name text=Mill
            until BuiltPanel/Upgrade shown)");
        EXPECT_EQ(game.End(), 0);
    }
    Game later(machine);
    later.Play(
        "until LoadingScreen/Cover gone 30\nuntil BuiltPanel/Name text=Mill 30\nuntil BuiltPanel/Upgrade shown 1");
}

TEST(ATown, SaysWhatItsLockedSitesNeed) {
    const Scratch machine;
    Game game(machine);
    game.Play(R"(until Lots shown 30
        until LoadingScreen/Cover gone
        tap Lots/TownHall
        until Lots/TownHall/Refusal shown
        until Lots/TownHall/Refusal text~"level 10"
        until Lots/TownHall/Refusal gone
        until TownHallPanel/Name gone 0)");
}

TEST(TheEarnings, AreShownLaterIfAPanelWouldHideThem) {
    const Scratch machine;
    Game game(machine);
    game.Play(R"(until Lots shown 30
        until LoadingScreen/Cover gone 30
        tap Lots/Farm
        tap LotPanel/Build
        until Farm/Earnings shown 6)");
    const int earned = std::stoi(game.Ask("text Farm/MoneyText"));
    game.Play("drag 270,300 0 110\nwait 3");
    EXPECT_THAT(game.Ask("until Farm/Earnings shown 6"), testing::HasSubstr("switched off"))
        << game.Ask("where Lots/Farm");
    game.Play("drag 270,500 0 -110\nuntil Farm/Earnings shown 6");
    EXPECT_GT(std::stoi(game.Ask("text Farm/MoneyText")), 2 * earned);
}
