#include "game.hpp"
#include "own_design.hpp"

namespace {

constexpr auto uncovered = "until LoadingScreen/Cover gone\n";

// A game with two more buttons, which lead to the map and back.
class AJourney : public testing::Test {
protected:
    AJourney() {
        _design.AddToBaseScene(R"(
            { "name": "Away", "use": "IconButton", "Rect": { "right": 0, "top": 900 }, "click": { "#SideMenu": "ShowWorldMap" } },
            { "name": "Home", "use": "IconButton", "Rect": { "right": 0, "top": 1050 }, "click": { "#SideMenu": "ShowLastTown" } })");
    }

    Game play() { return Game(_machine, {"--design", _design.Folder(), "--verbose"}); }
    static int count(const std::string& text, const std::string& part) {
        const std::regex pattern(part);
        return std::distance(std::sregex_iterator(text.begin(), text.end(), pattern), {});
    }

    const Scratch _machine;
    OwnDesign _design{_machine};
};

TEST_F(AJourney, HappensOnceAndBehindTheLoadingScreenWhateverIsTappedMeanwhile) {
    Game game = play();
    game.Play(std::string("until Lots shown\n") + uncovered);
    const std::string menu = game.Ask("where MenuButton");
    for (const auto& [button, left] : {std::pair{"Away", "Lots"}, {"Home", "MainRegion"}}) {
        const std::string tap = "tap " + game.Ask(std::string("where ") + button) + '\n';
        game.Play(tap + tap + "until LoadingScreen/Cover shown\nuntil " + left + " shown 0");
        game.Play("tap " + menu + "\nkey Escape\n" + tap + "until " + left + " gone\n" + uncovered);
        game.Play("wait 1\nuntil Drawer gone 0\nuntil ExitGamePopup(Clone) gone 0");
    }
    EXPECT_EQ(count(game.Log(), "scene MainRegion"), 1);
    EXPECT_EQ(count(game.Log(), "scene TownView"), 2);
    game.Play("tap Lots/Farm\ntap LotPanel/Build\nuntil BuiltPanel/Upgrade shown");
}

TEST_F(AJourney, LosesNothingWhenTheWindowIsClosedInTheMiddleOfIt) {
    play().Play("tap Lots/Farm\ntap LotPanel/Build\nuntil BuiltPanel/Upgrade shown");
    const std::string moments[] = {
        "tap MenuButton\nuntil Drawer shown",        "key Escape\nkey Escape\nwait 0.1",
        "tap Away\nuntil LoadingScreen/Cover shown", "tap Away\nuntil Lots gone",
        "tap Away\ntap Home\nuntil MainRegion gone", "tap Away\ntap Home\nuntil TownView shown"};
    int level = 1;
    std::string selecting;
    for (const std::string& moment : moments) {
        SCOPED_TRACE(moment);
        Game game = play();
        game.Play(std::string("until Hud shown 30\n") + uncovered);
        if (game.Ask("text Hud/Header").find("Kingdom") != std::string::npos) game.Play("tap Home");
        game.Play(selecting);
        const auto reaches = [](int level) {
            return "until BuiltPanel/ProducerLevel text=\"Level " + std::to_string(level) + '"';
        };
        game.Play(reaches(level) + "\nwait 30\ntap BuiltPanel/Upgrade\n" + reaches(level + 1));
        ++level;
        game.Play(moment + "\nclose");
        EXPECT_EQ(game.End(), 0);
        // This key has closed the panel of the farm.
        selecting = moment.starts_with("key Escape") ? "tap Lots/Farm" : "";
    }
}

}
