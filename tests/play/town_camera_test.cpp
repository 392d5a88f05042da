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
}
