#include "game.hpp"
#include "own_design.hpp"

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

    game.Play("wait 1\ntap Woolden/Reachable\nuntil BuyTownMaterialPopup text~21\nkey B\ntap BuyTownMaterialPopup/Buy");
    game.Play("until Woolden/Countdown shown\nuntil MaterialStock text=10");  // those that came after the offer
    game.Play("key B\nkey B\nuntil Gearwick/Green shown\ntap Gearwick/Reachable\nuntil BuildTownPopup text~Gearwick");
    game.Play("until BuildTownPopup text~inventor");
    const int stock = std::stoi(game.Ask("text MaterialStock"));
    game.TapTwice("BuildTownPopup/Build");
    game.Play("until MaterialStock text=" + std::to_string(stock - 9) + "\nclock 300\nuntil Gearwick/Finish shown");
    game.TapTwice("Gearwick/Finish");
    game.Play("wait 1\nuntil Gearwick/Built/Plate shown 0");

    game.TapTwice("Millbrook/Built/Plate");
    game.Play("until Lots shown\nuntil LoadingScreen/Cover gone\nwait 1\nuntil DiamondStock text=419");
    EXPECT_EQ(game.Log().find("scene TownView"), game.Log().rfind("scene TownView"));
}

TEST(TheKingdomMap, StopsAtTheCloudsAndTellsWhatLiesBehindThem) {
    const Scratch machine;
    Game game(machine, {"--scene", "MainRegion"});
    game.Play(onMap + "drag 270,150 0 780\nwait 2\ndrag 270,150 0 780\nwait 2");
    const std::string border = game.Ask("where Spots/DragonRock");
    game.Play("drag 270,150 0 500\nwait 2");
    EXPECT_EQ(game.Ask("where Spots/DragonRock"), border);
    game.Play("tap 270,120\nuntil AdvicePopup text~Isles\nuntil PalmBay gone 0\nkey Escape\nuntil AdvicePopup gone");

    game.Play("drag 6,500 0 -300\nwait 2");
    EXPECT_NE(game.Ask("where Spots/DragonRock"), border) << "the edge that opens the menu still moves the map";
    // There is no town to which the player could return.
    game.Play("tap MenuButton\nuntil Shop/Entry shown\nuntil Travel gone 0");
}

TEST(TheKingdomMap, IsLockedForANewPlayer) {
    const Scratch machine;
    Game game(machine, {}, Game::Player::New);
    game.Play("until Lots shown 30\ntap MenuButton\nuntil ClosedPadlock shown\ntap MapPadlock");
    game.Play("until AdvicePopup text~\"level 10\"\nuntil Drawer gone");
}

// If the environment variable PICTURES names a folder, a picture of each step is saved there.
TEST(TheKingdomMap, IsTaughtStepByStepInGerman) {
    const Scratch machine;
    OwnDesign design(machine);
    design.Change("settings/tutorials.json", R"("Tutorials": \[[^\]]*\])",
                  R"("Tutorials": ["KingdomTutorial", "ThirdTownTutorial"])");
    design.Change("settings/tutorials.json", R"("KnowsTheBasics", (\{ "use": "TownLevel", "level": 10 \}), [^\]]*\])",
                  "$1 ]");
    Game game(machine, {"--cheats", "--design", design.Folder()}, Game::Player::New, "de_DE.UTF-8");
    const auto meet = [&](const std::string& step, const std::string& words) {
        game.Play("until Tutorial/" + step + " text~\"" + words + "\" 90\nwait 1.5");
        if (const char* folder = std::getenv("PICTURES"))
            game.Play("shot " + std::string(folder) + '/' + step + ".png");
    };
    const auto followTheFinger = [&] { game.Play("tap " + game.Ask("where Tutorial/Finger")); };

    game.Play(
        "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\ntap Lots/Farm\ntap LotPanel/Build\ntap MenuButton");
    for (int level = 0; level < 10; ++level) game.Play("tap Cheats/LevelUp");
    game.Play("tap CloseMenu\nwait 10");
    meet("KingdomMapPopup", "Ich rolle die Landkarte aus!");
    game.Play("tap 400,300");
    meet("OpenMapFinger", "Die Landkarte liegt im Menü.");
    followTheFinger();
    game.Play("wait 1");
    followTheFinger();
    game.Play(onMap);
    meet("BuildSecondTownFinger", "baue Eisenfurt!");
    game.Play("tap BossTab[1]/Icon\nwait 1\nuntil BossTab[1]/Rewards gone 0");  // the tab would cover Ironford
    followTheFinger();
    game.Play("until Ironford/Countdown shown");
    meet("SecondTownWaitTask", "eine Minute");
    game.Play("tap BossTab[1]/Icon\nuntil BossTab[1]/TimeLeft text=03:00:00:00\nuntil BossTab[1]/Level text=0");
    game.Play("clock 60");
    meet("FinishSecondTownFinger", "Der letzte Ziegel");
    followTheFinger();
    meet("FinishSecondTownFinger", "macht auch Mühlbach reicher");
    followTheFinger();
    game.Play("until Header/TownName text=Eisenfurt 30");
    meet("SecondTownPopup", "zweite Stadt");
    game.Play("tap 400,300");
    meet("SecondTownTask", "Ziegel für unsere dritte Stadt");
    game.Play("tap Lots/Mine\ntap LotPanel/Build\ntap MenuButton");
    for (int level = 0; level < 7; ++level) game.Play("tap Cheats/LevelUp");
    game.Play("tap CloseMenu");
    meet("ThirdTownTask", "Die Ziegel reichen");
    game.Play("tap MenuButton\ntap Travel/Entry\n" + onMap +
              "key B\nkey B\ntap Woolden/Reachable\ntap BuildTownPopup/Build");
    game.Play("until Woolden/Site/Countdown shown\nuntil TaskTab gone");
}

TEST(TheIslands, EndWithATownThatTheAdvisorRewards) {
    const Scratch machine;
    OwnDesign design(machine);
    const std::string file = "settings/tutorials.json";
    // Without this change, the option --scene would mark all tutorials as done.
    design.Change(file, R"("Tutorials": \[[^\]]*\])", R"("Tutorials": [])");
    design.Change(file, R"("IslandsPopup": [^]*?("ReachEndOfIslandPopup"))", "$1");
    const std::string folder = design.Folder(), data = machine / "game";
    Game(machine, {"--design", folder, "--data", data, "--scene", "IslandSettingTownLayout2"})
        .Play("until TownInterface text~Coral 30");

    design.Change(file, R"("Tutorials": \[\])", R"("Tutorials": ["IslandsTutorial"])");
    Game game(machine, {"--design", folder, "--data", data}, Game::Player::New);
    game.Play("until IslandsGift/Amount text=+100 30\nwait 1");
    game.TapTwice("IslandsGift/Collect");
    game.Play("until IslandsGift gone\nuntil DiamondStock text=100");
}

}
