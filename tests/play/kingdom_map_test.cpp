#include "game.hpp"

namespace {

const std::string onMap = "until Spots shown 30\nuntil LoadingScreen/Cover gone 30\n";
const std::string toMap = "tap MenuButton\ntap Travel/Entry\n" + onMap;

TEST(TheKingdomMap, IsWhereTheGameStartsWhenThePlayerHasLeftItThere) {
    const Scratch machine;
    std::string place;
    {
        Game game(machine);
        game.Play("until Lots shown 30\n" + toMap + "drag 270,200 0 120\nwait 3");
        place = game.Ask("where Spots/Ironford");
    }
    Game game(machine);
    game.Play(onMap + "wait 1");
    EXPECT_EQ(game.Ask("where Spots/Ironford"), place);
    game.Play("tap MenuButton\nuntil Travel text~town\ntap Travel/Entry\nuntil Header/TownName text=Millbrook");
}

TEST(TheKingdomMap, AsksAndChargesOnceWhateverIsTappedTwice) {
    const Scratch machine;
    Game game(machine, {"--scene", "MainRegion", "--cheats", "--verbose"});
    game.Play(onMap + "key D");
    const std::pair<std::string, std::string> questions[] = {{"Woolden/Unreachable/Cloth", "BuildTownsFirst"},
                                                             {"Ironford/Reachable/Cloth", "BuyTownMaterialPopup"},
                                                             {"Header/Kingdom", "AdvicePopup"}};
    for (const auto& [button, popup] : questions) {
        game.TapTwice(button);
        game.Play("wait 1\nkey Escape\nwait 1\nuntil " + popup + " gone 0");
        if (game.Ask("until ExitGamePopup shown 0") == "ok") game.Play("tap Stay");
    }

    game.Play("tap Ironford/Reachable\nuntil BuyTownMaterialPopup/Buy text~160");
    game.TapTwice("BuyTownMaterialPopup/Buy");
    game.Play("until Ironford/Site/Countdown shown\nuntil MaterialStock text=0\nwait 1\ntap Ironford/Site");
    game.TapTwice("ReduceBuildTimePopup/Buy");
    game.Play("until Ironford/Built/Plate shown\nuntil Woolden/Reachable/Cloth shown\nuntil IronfordToWoolden shown");

    game.Play("key B\nkey B\nuntil Gearwick/Green shown\ntap Gearwick/Reachable\nuntil BuildTownPopup text~Gearwick");
    const int stock = std::stoi(game.Ask("text MaterialStock"));
    game.TapTwice("BuildTownPopup/Build");
    game.Play("until MaterialStock text=" + std::to_string(stock - 15) + "\nclock 300\nuntil Gearwick/Finish shown");
    game.TapTwice("Gearwick/Finish");
    game.Play("wait 1\nuntil Gearwick/Built/Plate shown 0");

    game.TapTwice("Millbrook/Built/Plate");
    game.Play("until Lots shown\nuntil LoadingScreen/Cover gone\nwait 1\nuntil DiamondStock text=839");
    EXPECT_EQ(game.Log().find("scene TownView"), game.Log().rfind("scene TownView"));
}

TEST(TheKingdomMap, StopsAtTheCloudsAndTellsWhatLiesBehindThem) {
    const Scratch machine;
    Game game(machine, {"--scene", "MainRegion"});
    game.Play(onMap + "drag 270,150 0 780\nwait 2\ndrag 270,150 0 780\nwait 2");
    const std::string border = game.Ask("where Spots/DragonRock");
    game.Play("drag 270,150 0 500\nwait 2");
    EXPECT_EQ(game.Ask("where Spots/DragonRock"), border);
    game.Play("tap 270,120\nuntil AdvicePopup text~Isles\nuntil PalmBay gone 0");
}

TEST(TheKingdomMap, IsLockedForANewPlayer) {
    const Scratch machine;
    Game game(machine, {}, Game::Player::New);
    game.Play("until Lots shown 30\ntap MenuButton\nuntil ClosedPadlock shown\ntap MapPadlock");
    game.Play("until AdvicePopup text~unroll\nuntil Drawer gone");
}

}
