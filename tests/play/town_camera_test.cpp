#include "game.hpp"

static std::pair<int, int> pixelOf(Game& game, const std::string& node) {
    std::pair<int, int> pixel;
    std::sscanf(game.Ask("where " + node).c_str(), "%d,%d", &pixel.first, &pixel.second);
    return pixel;
}

TEST(TheTown, IsDraggedZoomedAndPictured) {
    const Scratch machine;
    Game game(machine, {"--scene", "GrasSettingTownLayout0"});
    const auto street = [&] { return pixelOf(game, "Lots/Mill").first - pixelOf(game, "Lots/Well").first; };
    game.Play("until Lots/Mill shown\nwait 2");

    const int millBefore = pixelOf(game, "Lots/Mill").first;
    game.Play("drag 270,400 -100 0\nwait 2");
    EXPECT_LT(pixelOf(game, "Lots/Mill").first, millBefore - 100) << "it follows the hand, and glides on";

    const int near = street();
    game.Play("pinch 0.4\nwait 2");
    const int far = street();
    EXPECT_LT(far, near * 0.7);
    game.Play("wheel 3\nwait 2");
    EXPECT_GT(street(), far * 1.1);

    game.Play("shot " + (machine / "town.png").string());
    EXPECT_GT(std::filesystem::file_size(machine / "town.png"), 300'000u) << "an empty picture is far smaller";

    game.Play("film " + (machine / "film").string() + " 10\nwait 0.25\nfilm off\nwait 0.1");
    std::set<std::string> pictures;
    for (const auto& file : std::filesystem::directory_iterator(machine / "film"))
        pictures.insert(file.path().filename());
    EXPECT_EQ(pictures, (std::set<std::string>{"00001.png", "00011.png"})) << "15 frames, 10 in a picture";
}

TEST(TheTown, IsNotReachedThroughItsInterfaceAndIsFoundAgainAsItWasLeft) {
    const Scratch machine;
    const std::string arrive = "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\nwait 2";
    const auto asName = [](std::pair<int, int> at) {
        return std::to_string(at.first) + "," + std::to_string(at.second);
    };
    std::pair<int, int> church;
    {
        Game game(machine);
        game.Play(arrive + "\ntap Lots/Bakery\nuntil LotPanel/Name text=Bakery\nwait 1.5");

        // The well's building place is slowly dragged until it is behind the panel.
        const auto well = pixelOf(game, "Lots/Well"), panel = pixelOf(game, "LotPanel/Name");
        const std::string onPanel = asName({well.first, panel.second});
        game.Play("press " + asName(well) + "\nwait 0.1\npress " + onPanel + "\nwait 1\nrelease " + onPanel +
                  "\nwait 1");
        ASSERT_NEAR(pixelOf(game, "Lots/Well").second, panel.second, 8);
        church = pixelOf(game, "Lots/Church");
        game.Play("tap " + onPanel + "\nwheel 5\ndrag " + onPanel + " 0 -200\nwait 2");
        EXPECT_EQ(game.Ask("text LotPanel/Name"), "Bakery");
        EXPECT_EQ(pixelOf(game, "Lots/Church"), church);

        game.Play("tap Lots/Bakery\nuntil Lots/Bakery/Ring gone\nwheel -3\nwait 2");
        church = pixelOf(game, "Lots/Church");
        EXPECT_EQ(game.End(), 0);
    }
    Game later(machine);
    later.Play(arrive);
    EXPECT_EQ(pixelOf(later, "Lots/Church"), church);
}

TEST(TheTown, IsPlayedInAWideWindowAndZoomedWithButtonsAndKeys) {
    const Scratch machine;
    Game game(machine, {"--scene", "GrasSettingTownLayout0", "--size", "1280x720"});
    const auto street = [&] { return pixelOf(game, "Lots/Mill").first - pixelOf(game, "Lots/Well").first; };
    game.Play("until Lots/Mill shown\nwait 2");
    EXPECT_LT(pixelOf(game, "MenuButton").first, 60);
    EXPECT_GT(pixelOf(game, "Header/Diamonds").first, 1150);

    const int near = street();
    EXPECT_GT(near, 150) << "the houses are about as large as on a phone";
    game.Play("tap ZoomOut\nwait 1");
    const int far = street();
    EXPECT_LT(far, near * 0.95);
    game.Play("press Plus\nwait 0.5\nrelease Plus\nwait 1");
    EXPECT_GT(street(), near);

    game.Play("tap Lots/Farm\ntap LotPanel/Build\nuntil BuiltPanel/Upgrade shown");
}

TEST(TheTown, ShowsItsFirstLotsAboveThePanelOfAWideWindow) {
    const Scratch machine;
    Game game(machine, {"--scene", "GrasSettingTownLayoutBoss", "--size", "1280x720"});
    game.Play("until FightPanel/Fight shown 30\nuntil LoadingScreen/Cover gone 30\nwait 2");
    constexpr int halfPanel = 70, halfLot = 50;
    EXPECT_LT(pixelOf(game, "Lots/Smith").second + halfLot, pixelOf(game, "FightPanel/Fight").second - halfPanel);
}

TEST(TheTown, TakesTheTapsAtItsLeftEdgeAndLeavesTheSwipesToTheMenu) {
    const Scratch machine;
    Game game(machine);
    game.Play("until Lots shown 30\nuntil LoadingScreen/Cover gone 30\nwait 2");
    const std::string atEdge = "12," + std::to_string(pixelOf(game, "Lots/Farm").second);
    game.Play("press Lots/Farm\nwait 0.1\npress " + atEdge + "\nwait 1\nrelease " + atEdge + "\nwait 1");
    const auto farm = pixelOf(game, "Lots/Farm");
    ASSERT_LT(farm.first, 24);

    game.Play("drag " + atEdge + " 200 0\ntap CloseMenu\nwait 1\nuntil LotPanel/Build gone 0");
    EXPECT_EQ(pixelOf(game, "Lots/Farm"), farm);
    game.Play("tap " + atEdge + "\nuntil LotPanel/Name text=Farm");
}
