#include "game.hpp"

namespace {

const std::string loaded = "until LoadingScreen/Cover gone 30\n";
const std::string toMap = "tap MenuButton\ntap Travel/Entry\nuntil Spots shown 30\n" + loaded;
const std::string buildSmithy = "tap Lots/Smith\ntap LotPanel/Build\nuntil BuiltPanel/Upgrade shown\n";
const std::string openRewards = "wait 0.5\ntap BossTab/Icon\nwait 1\ntap BossTab/Rewards\nwait 1\n";
const std::vector<std::string> inDragonRock{"--cheats", "--scene", "GrasSettingTownLayoutBoss"};

void cheat(Game& game, const std::string& name, int times = 1) {
    game.Play("tap MenuButton");
    while (times--) game.Play("tap Cheats/" + name);
    game.Play("tap CloseMenu\nuntil Drawer gone");
}

void beginSession(Game& game, int level) {
    game.Play("until BossTab/TimeLeft text=03:00:00:00 30\n" + loaded + buildSmithy +
              "until BossTab/TimeLeft text~02:23:");
    cheat(game, "LevelUp", level);
}

void dragIntoView(Game& game, const std::string& spot) {
    for (int drags = 0; drags < 8; ++drags) {
        const std::string place = game.Ask("where Spots/" + spot);
        if (place.find(',') != std::string::npos && std::stoi(place.substr(place.find(',') + 1)) > 280) return;
        game.Play("drag 270,480 0 100\nwait 2");
    }
}

TEST(ABossSession, PaysItsRewardsSellsTimeAndEndsInTheTown) {
    const Scratch machine;
    Game game(machine, inDragonRock);
    beginSession(game, 5);
    game.Play("until BossTab/Waiting text=1\ntap BossRewardTab/Icon\nuntil BossRewardsPopup/Best text~5");
    game.TapTwice("BossRewardRow/Claim");
    game.Play("until BossRewardRow/Claimed shown\nuntil BossRewardTab gone\nuntil DiamondStock text=15");

    game.Play(
        "tap BossRewardsPopup/AddTime\ntap BossTimePopup/Buy\nuntil DiamondTiny shown\nkey D\nwait 1\nkey Escape");
    game.TapTwice("BossTimePopup/Buy");
    game.Play("until BossTimePopup gone\nuntil BossRewardsPopup/TimeLeft text~03:23:\nuntil DiamondStock text=865");

    game.Play("key Escape\nuntil BossRewardsPopup gone");
    cheat(game, "LevelUp", 5);
    game.Play("clock 345600\nuntil DragonResetAnimation shown");
    game.Play("until Header/TownLevel text=0\nuntil BossTab/TimeLeft text=00:03:00\nuntil DragonResetAnimation gone");
    game.Play("until BossPaidPopup text~\"5 blueprint parts\"\nuntil BossPaidPopup/Title text=\"Dragon Rock\"");
    game.Play("tap BossPaidPopup/OK\nuntil BossPaidPopup gone");
    game.Play("until OfflineTimePopup gone 0\n" + openRewards + "until BossRewardsPopup/Best text~10");
}

TEST(ABossSession, EndsOnTheMapAndWhileTheGameIsClosed) {
    const Scratch machine;
    {
        Game game(machine, inDragonRock);
        beginSession(game, 2);
        game.Play(toMap + "clock 259200\nuntil DragonRock/Collapse shown\nuntil DragonRock/Built/Level text=0");
        game.Play("tap MenuButton\ntap Travel/Entry\nuntil Lots shown 30\n" + loaded + "tap LotPanel/Build");
        cheat(game, "LevelUp", 2);
        game.Play(toMap + "clock 180\ntap DragonRock/Built\nuntil Lots shown 30\n" + loaded);
        game.Play("until Header/TownLevel text=0\nuntil DragonResetAnimation gone 0\ntap LotPanel/Build");
        cheat(game, "LevelUp", 2);
    }
    Game game(machine, {"--cheats"});
    game.Play("clock 180");  // the session ends before the kingdom is loaded
    game.Play("until DragonResetAnimation shown 30\nuntil Header/TownLevel text=0");
}

TEST(TheIslands, AreRevealedOnceAndHoldTheSeventhTown) {
    const Scratch machine;
    {
        Game game(machine, {"--cheats", "--scene", "MainRegion"});
        const auto buildAndEnter = [&game](const std::string& spot) {
            dragIntoView(game, spot);
            game.Play("tap " + spot + "/Reachable\ntap BuildTownPopup/Build\nuntil BuildTownPopup gone");
            game.Play("clock 14400\nuntil " + spot + "/Finish shown\nwait 1\ntap " + spot + "/Site\nwait 1");
            game.Play("tap " + spot + "/Built\nuntil Lots shown 30\n" + loaded);
        };
        game.Play("until Spots shown 30\n" + loaded + "press B\nwait 1\nrelease B");
        for (const char* spot : {"Ironford", "Gearwick", "Woolden", "Highspire"}) {
            buildAndEnter(spot);
            game.Play(toMap);
        }
        buildAndEnter("DragonRock");
        beginSession(game, 30);
        game.Play(toMap +
                  "drag 270,480 0 250\nwait 2\ntap Islands/GateShape\nuntil AdvicePopup text~Claim\nkey Escape");
        game.Play("until AdvicePopup gone\n" + openRewards +
                  "tap BossRegionRow/Claim\nwait 4\nuntil Islands/Teaser shown 0\nkey Escape");
        game.Play("until Islands/Announcement shown\nuntil Islands/Announcement gone");
        buildAndEnter("PalmBay");
        game.Play(toMap);
    }
    Game game(machine, {"--cheats"});
    game.Play("until PalmBay/Built/Plate shown 30\nwait 3\nuntil Islands/Announcement gone 0");

    dragIntoView(game, "CoralCove");
    game.Play("tap CoralCove/InReach\nkey W\nuntil FightEndPopup/Continue shown 60\nkey Escape\nwait 0.6\nkey Escape");
    game.Play("until CoralCove/Reachable/Cloth shown 30");
}

}
