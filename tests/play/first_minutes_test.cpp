#include <iostream>
#include <regex>
#include <sstream>

#include "game.hpp"

using testing::ElementsAre;

namespace {

// Somebody who has never seen the game. He does what the advisor shows him; left alone, he raises his newest building
// to level ten, and then saves up. With PICTURES set to a folder, he leaves there what he has seen.
class Newcomer {
public:
    Newcomer() { start(); }

    void Play(const std::string& script) { _game->Play(script); }
    std::string Ask(const std::string& command) { return _game->Ask(command); }
    bool Sees(const std::string& node) { return Ask("until " + node + " shown 0") == "ok"; }
    double Reads(const std::string& node) {
        const std::string text = std::regex_replace(Ask("text " + node), std::regex("^\\D*"), "");
        return std::stod(text) * (text.ends_with('K')   ? 1e3
                                  : text.ends_with('M') ? 1e6
                                  : text.ends_with('B') ? 1e9
                                                        : 1);
    }
    void Look(const std::string& name) {
        if (const char* folder = std::getenv("PICTURES"))
            Play("shot " + std::string(folder) + "/" + std::to_string(++_pictures) + "_" + name + ".png");
    }
    void Wait(double seconds) {
        Play("wait " + std::to_string(seconds));
        Seconds += seconds;
    }
    void LeaveAndComeBack() {
        EXPECT_LE(_game->End(), 1) << _game->Log();  // 1: he has looked for something that was not there
        start();
    }

    // The step of the tutorial that is on the screen, if any.
    std::string Step() {
        std::string layer, bracket, step;
        std::istringstream(Ask("tree Tutorial")) >> layer >> bracket >> step;
        return step;
    }
    void PlayUntil(const std::string& step) {
        while (Step() != step) {
            if (Seconds > 15 * 60) {
                Look("Stuck");
                throw std::runtime_error(step + " does not come after " + Steps.back());
            }
            Act();
        }
    }
    void Act() {
        if (const std::string step = Step(); !step.empty() && !std::ranges::count(Steps, step)) takeIn(step);
        if (Sees("Tutorial/Collect")) Play("tap Tutorial/Collect");
        else if (Sees("Tutorial/Owl")) Play("tap 400,300");
        else if (Sees("Tutorial/Hand")) Play("tap " + Ask("where Tutorial/Finger"));
        else if (Step().empty()) build();
        Wait(0.7);
    }

    std::vector<std::string> Steps;
    double Seconds = 0;  // without those of his taps

private:
    void start() {
        _game.emplace(_machine, std::vector<std::string>{}, Game::Player::New);
        Play("until Lots shown 30\nuntil LoadingScreen/Cover gone");
    }
    void takeIn(const std::string& step) {
        Steps.push_back(step);
        std::cout << int(Seconds) << " s: " << step << '\n';
        if (std::smatch name; std::regex_match(step, name, std::regex("Build([A-Z][a-z]+)Finger"))) _newest = name[1];
        Wait(Sees("Tutorial/Owl") ? 3 : 1.2);
        Look(step);
    }
    void goHome() {
        Play("tap MenuButton\ntap Travel/Entry\ntap Millbrook/Built\nuntil Header/TownName text=Millbrook");
        Play("until LoadingScreen/Cover gone\nwait 2");
        if (Sees("OfflineTimePopup")) Play("tap OfflineTimePopup/Collect\nwait 3");
        Play("tap Lots/" + _newest);
    }
    void build() {
        if (!Sees("Lots") || Sees("LoadingScreen/Cover") || Sees("CloseMenu")) return;
        if (Ask("text Header/TownName") != "Millbrook") {
            if (std::ranges::count(Steps, "SecondTownPopup")) goHome();
            return;
        }
        if (Sees("TownHallPanel/Name")) {
            Look("TownHall");
            Play("tap Lots/" + _newest);
        } else if (_newest == "Woodcutter" && !Sees("BuiltPanel/Upgrade")) {  // the lessons have led him away from it
            Play("tap Lots/Woodcutter");
        }
        if (!Sees("BuiltPanel/Upgrade") || Reads("BuiltPanel/ProducerLevel") >= 10) return;
        if (Reads("Header/MoneyStock") >= Reads("BuiltPanel/Upgrade/Costs"))
            Play("tap " + Ask("where BuiltPanel/Upgrade"));
    }

    Scratch _machine;
    std::optional<Game> _game;
    std::string _newest;
    int _pictures = 100;
};

TEST(TheFirstMinutes, LeadFromAMeadowToATownThatEarnsOverNight) {
    Newcomer player;
    player.PlayUntil("BakeryTask");
    EXPECT_LT(player.Seconds, 60) << "the mill stands within the first minute";
    player.Act();
    player.Play("until TaskTab shown\nwait 1.5");
    player.Look("TaskTab");
    player.Play("tap TaskTab/Icon\nuntil Tutorial/Hint text~bakery");

    player.PlayUntil("SecondTownPopup");
    player.Play("until Header/TownName text=Ironford");
    player.PlayUntil("TownStandsPopup");
    player.Act();
    EXPECT_THAT(player.Steps, testing::IsSupersetOf({"BuildBakeryFinger", "BuildWoodcutterFinger", "BuildSawmillFinger",
                                                     "TownHallPopup", "SelectTownHallFinger"}));
    EXPECT_GE(player.Reads("Header/TownLevel"), 10);

    player.Play("tap LevelUpNotification/Icon\nwait 2");
    player.Look("LevelUpBonus");
    EXPECT_GE(player.Reads("Header/DiamondStock"), 60 + 10) << "the town hall has come with the wage of a helper";
    player.Play("tap LevelUpPopup/Buy\nuntil LevelUpPopup gone\nuntil ShopScreen gone 0");

    const double evening = player.Reads("Header/MoneyStock");
    player.Play("minimise\nclock 28800\nrestore\nuntil OfflineTimePopup shown\nwait 3");
    player.Look("Morning");
    player.Play("tap OfflineTimePopup/Collect\nwait 4");
    EXPECT_GT(player.Reads("Header/MoneyStock"), evening + 10e6);

    player.PlayUntil("ReachTownLevel20Popup");
    for (int turn = 0; turn < 15; ++turn) player.Act();
    player.Play("drag 200,450 120 0\nwheel -3\nwait 2");
    player.Look("Overview");
    player.Play("tap Lots/Church\ntap LotPanel/Build\nuntil ChurchGift/Amount text=+20");
    const double diamonds = player.Reads("Header/DiamondStock");
    player.Act();
    EXPECT_GE(player.Reads("Header/DiamondStock"), diamonds + 20);
}

TEST(TheFirstMinutes, KeepStrayTapsFromLeadingAstray) {
    Newcomer player;
    player.PlayUntil("WelcomePopup");
    player.Play("wait 1\nkey Escape\nuntil Tutorial/Hand shown\nwait 1.5");
    const std::string farm = player.Ask("where Lots/Farm");
    for (const char* other : {"Lots/Well", "Lots/TownHall", "MenuButton"})
        player.Play("tap " + player.Ask(std::string("where ") + other));
    player.Play("drag 270,700 -200 -200\nwheel -5\nwait 1");
    EXPECT_EQ(player.Ask("where Lots/Farm"), farm);
    EXPECT_FALSE(player.Sees("LotPanel/Build") || player.Sees("CloseMenu"));

    player.Play("key Escape\nuntil Tutorial/Hand gone\ntap Stay\nuntil Tutorial/Hand shown\nwait 1.5");
    player.Look("Lot");
    player.Play("tap Lots/Farm\nwait 1.5\ntap 60,620\nwait 1");
    EXPECT_TRUE(player.Sees("LotPanel/Build")) << "a tap on the ground does not take the panel away";
    player.Look("Panel");
    player.PlayUntil("UpgradeFarmFinger");
    player.Play("wait 1");
    const std::string button = player.Ask("where BuiltPanel/Upgrade");
    player.Play("drag 400,850 -300 0\nwheel -3\nwait 1");
    EXPECT_EQ(player.Ask("where BuiltPanel/Upgrade"), button) << "the row is held while the finger points at it";
}

// He leaves when a step has come, and again right after his next tap.
TEST(TheFirstMinutes, GoOnWhereverThePlayerHasLeftThem) {
    Newcomer player;
    for (const char* step : {"WelcomePopup", "BuildFarmFinger", "UpgradeFarmFinger", "BuildMillPopup"}) {
        player.PlayUntil(step);
        player.LeaveAndComeBack();
        player.PlayUntil(step);
        player.Act();
        player.LeaveAndComeBack();
    }
    EXPECT_GE(player.Reads("Header/MoneyStock"), 288) << "the advisor's coins were still on their way";
    player.PlayUntil("BakeryTask");
    EXPECT_THAT(player.Steps, ElementsAre("WelcomePopup", "BuildFarmFinger", "HarvestPopup", "UpgradeFarmFinger",
                                          "BuildMillPopup", "BuildMillFinger", "LookAroundPopup"));
}

}
