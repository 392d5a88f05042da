#include <random>

#include "game.hpp"
#include "own_design.hpp"

// Window sizes: a narrow phone, the size for which the screens are designed, and a tablet.
class TheMenus : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(On, TheMenus, testing::Values("432x960", "540x960", "720x960"));

TEST_P(TheMenus, OpenByButtonAndSwipeAndTheBackKeyLeadsOutOfEveryLevel) {
    const Scratch machine;
    Game game(machine, {"--size", GetParam()});
    game.Play(R"(
        tap MenuButton
        until Drawer/Settings shown
        tap CloseMenu
        until Drawer gone
        drag SwipeEdge 200 0
        until Drawer/Settings shown
        drag Drawer/Shop -150 0
        until Drawer gone
        tap MenuButton
        tap Drawer/Settings
        until Drawer gone
        until SettingsScreen(Clone) shown
        key Escape
        until SettingsScreen(Clone) gone
        tap MenuButton
        until Drawer shown
        key Escape
        until Drawer gone

        key Escape
        tap Stay
        key Escape
        wait 1
        until ExitGamePopup(Clone) shown)");
    game.Ask("key Escape");
    EXPECT_THAT(game.Ask("wait 1"), testing::HasSubstr("the game has ended"));
}

TEST(TheSettings, ActAtOnceAndAreStillThereNextTime) {
    const Scratch machine;
    const std::string open = "tap MenuButton\n tap Drawer/Settings\n until SettingsScreen(Clone) shown\n";
    Game(machine).Play(open + R"(
        until Music/Icon shown
        tap Music
        tap Language/Choice
        tap Deutsch
        until SettingsScreen(Clone)/Title text=Einstellungen)");
    Game(machine).Play(open + R"(
        until SettingsScreen(Clone)/Title text=Einstellungen
        until Music/OffIcon shown
        until Sound/Icon shown)");
}

TEST(TheTexts, OfTheServerReplaceThoseThatTheDeviceHasKept) {
    const Scratch machine;
    engine::Files(machine / "game").Write("translationData.txt", "en\n{ \"menu.settings\": \"Outdated\" }");
    Game(machine, {"--data", machine / "game"}).Play("tap MenuButton\n until Drawer/Settings/Text text=Settings");
}

// The check of the design data cannot find these errors: an asset that only the code asks for is missing, and a
// translation has wrong placeholders.
TEST(TheGame, GoesOnWithBadTextsAndWithoutATemplateOrACondition) {
    const Scratch machine;
    OwnDesign design(machine);
    design.Change("texts/en/shell.json", R"("Sound")", R"("{ {2} {0:N0} }{")");
    design.Change("texts/en/kingdom.json", "town.GrasSettingTown1", "town.Forgotten");
    design.Change("templates/shell/popups.json", R"(ExitGamePopup")", R"(Misnamed")");
    design.Change("settings/unlocks.json", R"("KingdomMenuButton":.*\n)", "");
    Game game(machine, {"--design", design.Folder()});
    game.MayCatchErrors = true;
    game.Play(R"(
        until TownName text="translation not found for town.GrasSettingTown1"
        until LoadingScreen/Cover gone
        key Escape
        tap MenuButton
        tap Drawer/Settings
        until Sound/Text text="{ X {0:N0} }{")");
    EXPECT_THAT(game.Log(), testing::HasSubstr("There is no condition for unlockConditionType KingdomMenuButton"));
    EXPECT_THAT(game.Log(), testing::HasSubstr("ExitGamePopup"));
}

#ifdef DEVELOPMENT
TEST(ThePopups, ComeInTheirOrder) {
    const Scratch machine;
    Game(machine, {"--scene", "PopupGallery"}).Play(R"(
        tap ShowSeason
        until Lines text~Diamonds
        key Escape
        until DescribedSeasonRewards(Clone) gone
        tap ShowAll
        until AdvicePopup(Clone)/Text text~"Nothing earns"
        until BuildProducerFirst(Clone) gone 0
        tap 400,100
        until BuildProducerFirst(Clone)/Entries text~Mill
        key Escape
        until BuildTownsFirst(Clone)/Entries text~Oakford
        tap BuildTownsFirst(Clone)/Owl
        tap OK
        until InfoTextPopup(Clone) gone
        tap MenuButton
        until Drawer shown)");
}
#endif

// Half of the taps hit places where menus and popups have buttons. At the end, the window is closed.
TEST(AChild, MayTapAnywhereForTwoMinutes) {
    const Scratch machine;
    Game game(machine);
    game.Play("tap MenuButton");
    std::mt19937 random(7);
    const auto below = [&](int limit) { return int(random() % limit); };
    const auto anywhere = [&] { return std::to_string(below(540)) + ',' + std::to_string(below(960)); };
    const std::string buttons[] = {"40,40", "40,40", "200,825", "200,825", "400,640", "485,260"};

    for (int frames = 0; frames < 120 * 60;) {
        const std::string place = below(2) ? anywhere() : buttons[below(std::size(buttons))];
        const int action = below(20), pause = 1 + below(20);
        if (action < 2) game.Play("key Escape");
        else if (action < 5) game.Play("drag " + place + ' ' + std::to_string(below(400) - 200) + " 30");
        else game.Play("tap " + place);
        if (action > 15) game.Play("tap " + place);
        game.Play("wait " + std::to_string(pause / 60.0));
        frames += pause;
        if (!game.Ask("until ExitGamePopup(Clone) shown 0.05").starts_with("failed"))
            game.Play("tap Stay\n until ExitGamePopup(Clone) gone");
    }
    game.Ask("key Escape");
    game.Ask("close");
    EXPECT_EQ(game.End(), 1);  // 1: the game has not crashed, but commands have looked in vain for the exit popup
}
