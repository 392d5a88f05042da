#ifdef DEVELOPMENT
#include "game.hpp"

TEST(TheFeatureTests, AnswerEveryButton) {
    const Scratch machine;
    Game game(machine, {"--cheats", "--scene", "FeatureTests"});
    game.Play(R"(
        until Tests shown 40
        until LoadingScreen/Cover gone
        tap RunDictionary
        until Dictionary/Answer text="DictBla world"
        tap RunEncryption
        until Encryption/Answer text~"Config Version 1."
        tap RunClocks
        until Clocks/Answer text~"Time subtraction"
        tap ShowLoading
        until LoadingScreen/Cover shown
        until LoadingScreen/Cover gone 15
        until Loading/Answer text~10
        tap GrantBonus
        until FilmBonus/Answer text~Time

        tap LoadAchievement
        until Achievement/Answer text~buildBuildings
        tap AchievementAmount
        type x
        tap ReportAchievement
        until Achievement/Answer text~whole
        tap AchievementAmount
        key Backspace
        tap IncreaseAchievement
        until Achievement/Answer text~buildBuildings
        scroll Saving/Save
        tap Saving/Save
        until SaveMark/Saved shown
        until SaveMark gone
        scroll AskForTab
        tap AskForTab
        tap TabColumn/FeatureTestTab(Clone)
        until UntilTapped gone
        until TabColumn/FeatureTestTab(Clone) gone
        scroll SendAction
        tap SendAction
        until DeviceAction/Answer text~arrived
        scroll ChangeAccount
        wait 1
        tap RunThread
        until Thread/Answer text~Frames 600
        tap ShowCached
        until CachedPicture/Answer text=Downloaded 60
        tap ClearCached
        until CachedPicture/Answer text~empty
        tap ChangeAccount
        tap AccountChangeUserPopup/No
        until AccountChangeUserPopup gone
        scroll MakeSpark
        tap MakeSpark
        until Lamp/Bright shown
        until Lamp/Dark shown
        scroll SealSwitch
        tap SealSwitch
        until AchievementsScreen(Clone) shown
        tap AchievementsScreen(Clone)/Back
        until AchievementsScreen(Clone) gone
        scroll ClickForAward)");
    for (int click = 0; click < 9; ++click) game.Play("tap ClickForAward");
    EXPECT_THAT(game.Log(), testing::Not(testing::HasSubstr("Award complete")));
    game.Play("tap ClickForAward\ntap ClaimAwards\nuntil ClickAwards/Answer text~claimed");
    EXPECT_THAT(game.Log(), testing::HasSubstr("Award complete : Click10TimesAward"));

    game.Play("scroll Randomize\nwait 1\ndrag Tests 0 -150\nwait 2");
    const std::string user = game.Ask("text RandomUser/Answer");
    for (int turn = 0; turn < 5 && game.Ask("text RandomUser/Answer") == user; ++turn)
        game.Play("tap Randomize\nwait 3");
    EXPECT_NE(game.Ask("text RandomUser/Answer"), user);
    game.Play("tap StartTimeline\nkey Plus\ntap ResetTimeline");

    game.Play(R"(
        until Terminal/Screen gone 0
        key F1
        tap Command
        type hello there
        key Enter
        until Terminal/Lines text~"> hello there"
        tap HideTerminal
        until Terminal/Screen gone
        tap BringLordsBack
        until Fights/ReturningLords shown
        tap FindMatch
        until AdvicePopup text~name)");
}

TEST(TheFeatureTests, RememberWhatTheWheelsAreTurnedTo) {
    const Scratch machine;
    const std::string toTheWheels =
        "until LoadingScreen/Cover gone 40\nscroll Randomize\nwait 1\ndrag FindMatch 0 -300\nwait 2\n";
    Game first(machine, {"--cheats", "--scene", "FeatureTests"});
    first.Play("until Tests shown 40\n" + toTheWheels + "drag WheelNames 0 -100\nwait 3\nuntil ChosenName text~wheel");
    const std::string name = first.Ask("text ChosenName");
    first.End();
    Game(machine, {"--cheats", "--scene", "FeatureTests"})
        .Play("until Tests shown 40\n" + toTheWheels + "until ChosenName text=" + name);
}

TEST(TheDevelopersScenes, NeedCheats) {
    for (const char* const scene : {"FeatureTests", "BackendTest", "BackendPanels", "FightTestInit", "DeckCreation",
                                    "DefenceDeck", "UnitTest", "RenderTool"}) {
        const Scratch machine;
        Game game(machine, {"--scene", scene});
        game.MayCatchErrors = true;
        game.Ask("until Nothing shown 40");
        EXPECT_THAT(game.Ask("targets"), testing::HasSubstr("the game has ended")) << scene;
        EXPECT_THAT(game.Log(), testing::HasSubstr("needs --cheats")) << scene;
    }
}
#endif
