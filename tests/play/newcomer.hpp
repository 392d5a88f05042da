#pragma once
#include <iostream>
#include <regex>
#include <sstream>

#include "card_player.hpp"

// A player who has never seen the game, and does what the advisor shows. Without such a step, the player raises the
// newest building to level 10, and then saves Money. If the environment variable PICTURES names a folder, a picture of
// each step is saved there.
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
    Game& Device() { return *_game; }
    void LeaveAndComeBack() {
        EXPECT_LE(_game->End(), 1) << _game->Log();  // 1: a command has looked for a node that was not there
        start();
    }

    // Returns the name of the current tutorial step. Empty if there is none.
    std::string Step() {
        std::string layer, bracket, step;
        std::istringstream(Ask("tree Tutorial")) >> layer >> bracket >> step;
        return step;
    }
    void PlayUntil(const std::string& step) {
        while (Step() != step) {
            if (Seconds > MaxSeconds) {
                Look("Stuck");
                throw std::runtime_error(step + " does not come after " + Steps.back());
            }
            Act();
        }
    }
    void Act() {
        if (const std::string step = Step(); !step.empty() && !std::ranges::count(Steps, step)) takeIn(step);
        if (Sees("UnlockDistributeWorkers/Buy")) Play("key Escape");
        else if (Sees("Tutorial/Collect")) Play("tap Tutorial/Collect");
        else if (Sees("Tutorial/Owl")) Play("tap 400,300");
        else if (Sees("Tutorial/From")) Play("press Tutorial/From\npress Tutorial/To\nrelease Tutorial/To");
        else if (Sees("Tutorial/Hand")) Play("tap " + Ask("where Tutorial/Finger"));
        else if (Sees("TownTimeWarpPopup/Use")) Play("tap TownTimeWarpPopup/Use\ntap TownAfterTimeWarpPopup/Collect");
        else if (Sees("FightEndPopup/Continue")) Play("tap " + Ask("where FightEndPopup/Continue"));
        else if (Sees("ChestOpening")) Play("tap 270,200");
        else if (Sees("OwnMana") && !Sees("FightEndPopup")) CardPlayer(*_game).PlayTurn();
        else if (Step().empty()) build();
        Wait(0.7);
    }

    std::vector<std::string> Steps;
    double Seconds = 0;  // only the seconds in Wait, without the time for the commands
    double MaxSeconds = 15 * 60;

    void SleepOverNight() {
        Play(
            "minimise\nclock 28800\nrestore\nuntil OfflineTimePopup shown\nwait 3\ntap OfflineTimePopup/Collect\nwait "
            "4");
    }
    // Goes to the map, and builds a town there for which the player has enough material.
    void BuildTown(const std::string& name) {
        Play("tap MenuButton\ntap Travel/Entry\nuntil Spots shown 30\nuntil LoadingScreen/Cover gone 30\nwait 1");
        Play("tap " + name + "/Reachable\ntap BuildTownPopup/Build\nwait 1\nclock 300\nwait 2");
        Play("tap " + name + "/Finish\nwait 3");
    }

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
            // The tutorial has selected something else.
        } else if (_newest == "Woodcutter" && !Sees("BuiltPanel/Upgrade")) {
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
