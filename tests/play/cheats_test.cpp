/*
 * Drives the cheat keys and buttons with scripts and checks what they change in the town. A
 * development build runs the first three tests; a build without DEVELOPMENT has only the one where
 * the option is refused.
 */
#include "game.hpp"

static const std::string Arrival = "until Lots shown 30\nuntil LoadingScreen/Cover gone\n";

#ifdef DEVELOPMENT

TEST(Cheats, GiveDiamondsAGrownTownAndABlueprint) {
    const Scratch machine;
    Game game(machine, {"--cheats"}, Game::Player::New);
    game.Play(Arrival + R"(key T
        key D
        until Header/DiamondStock text=1000
        until Cheats/Panel gone 0
        key 3
        tap Lots/Farm
        tap MenuButton
        tap Cheats/Add100Levels
        until BuiltPanel/ProducerLevel text~100
        tap Cheats/LevelUp
        tap Cheats/Warp24Hours)");
    for (int tap = 0; tap < 10; ++tap) game.Play("tap Cheats/AddBlueprints");
    game.Play("tap Blueprints/Entry\nuntil Cheats/Panel gone\nuntil BluePrintRow/Assemble shown");
    EXPECT_GE(std::stoi(game.Ask("text Header/TownLevel")), 10);
    // The 1000 diamonds from D must be gone after R.
    game.Play("key R\nuntil Header/DiamondStock text=0");
}

TEST(Cheats, OpenTheFeatureTestsOverTheTownAndRepairItsStreets) {
    const Scratch machine;
    Game game(machine, {"--cheats"});
    game.Play(Arrival + R"(tap MenuButton
        wait 1
        scroll OpenFeatureTests
        tap OpenFeatureTests
        until Tests shown 20
        key Escape
        until Tests gone 10
        tap MenuButton
        wait 1
        scroll RepairStreets
        tap RepairStreets)");
    EXPECT_THAT(game.Log(), testing::HasSubstr("Validation finished."));
}

TEST(Cheats, DoNothingUnlessTheyAreAskedFor) {
    const Scratch machine;
    Game game(machine, {"--development"});
    // Key D is the diamond cheat, so a stock that is still 0 and no cheat buttons in the open menu
    // show that it had no effect. The limits of 0 leave no time for a late change.
    game.Play(Arrival +
              "key D\ntap MenuButton\nuntil CloseMenu shown\nuntil Cheats gone 0\nuntil DiamondStock text=0 0");
}

#else

TEST(Cheats, AreRefusedByTheReleaseBuild) {
    const Scratch machine;
    Game game(machine, {"--cheats"});
    // Exit code 2 and the sentence in the log together tell a refusal from a crash.
    EXPECT_EQ(game.End(), 2);
    EXPECT_THAT(game.Log(), testing::HasSubstr("there is no option --cheats"));
}

#endif
