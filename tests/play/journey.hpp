#pragma once
#include <deque>
#include <map>
#include <random>
#include <set>

#include "game.hpp"

// Plays a new kingdom as a person would. The player taps and drags what is on the screen, and leaves the game while
// there is nothing to do. Everything that happens for the first time is printed. If there is a folder for pictures,
// every new view is saved there, in several sizes of the window.
class Traveller {
public:
    explicit Traveller(const std::filesystem::path& pictures);

    void PlayUntil(const std::string& milestone, double maxDays);

private:
    using Target = Game::Target;
    struct Lot {
        double Gain = 0, Price = 0;
        // The game time until which the lot is left alone after a purchase without effect. The next level may need
        // another building first.
        double BlockedUntil = 0;
        bool IsKnown = false;  // true if its panel was read
        int Misses = 0;        // taps in a row that did not open its panel, for example because a popup was in the way
    };

    void open();
    void leaveAndComeBack();
    bool hasTime() { return now() - _visitBegan < 60 * (_visits ? 8 : 45); }
    void play(const std::string& script) { _game->Play(script); }
    std::string ask(const std::string& command) { return _game->Ask(command); }
    bool sees(const std::string& node) { return ask("until " + node + " shown 0") == "ok"; }
    bool exists(const std::string& node);  // also true if the node is outside of the screen
    double reads(const std::string& node);
    double now() { return _before + std::stod(ask("clock 0")); }

    void look();
    std::string viewName() const;
    std::vector<std::string> childrenOf(const std::string& node);
    std::vector<std::string> spots();
    const Target* find(const std::string& path) const;
    void tapAt(Target target, double wait);
    bool tap(const std::string& path, double wait = 0.5);
    bool use(const std::string& path, int timesInAVisit, double wait = 0.7);
    bool bringIntoView(const std::string& path);
    void waitForTheCamera(const std::string& path);
    bool select(const std::string& building);
    void buy(const std::string& building);

    bool hasDone(const std::string& what) const { return _firsts.contains(what); }
    void note(const std::string& what);
    void takePicture(const std::string& name);

    // The actions of the player. Each returns whether it has done something.
    bool waitForLoadingScreen();
    bool followLesson();
    bool fight();
    bool openChest();
    bool answerPopup();
    bool useScreen();
    bool chooseFromMenu();
    bool answerNotice();
    bool raiseTown();
    bool openUpTheMap();
    bool openMenu();
    bool enterTown();
    bool rest();

    const Scratch _machine;
    const std::filesystem::path _pictures;
    const std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
    std::optional<Game> _game;
    double _before = 0;  // game time in seconds until the latest start of the program
    std::mt19937 _random;

    std::vector<Target> _targets;  // what can be tapped at the moment
    std::deque<std::string> _lastTaps;
    int _turnsWithoutProgress = 0;  // turns since something new has happened

    std::set<std::string> _firsts, _tried;
    std::string _town;
    double _arrived = 0, _left = 0;    // game time when the player entered the town, and when they left the map for it
    std::map<std::string, Lot> _lots;  // buildings of the current town
    std::map<std::string, double> _visited;  // game time of the last visit to each town
    double _visitBegan = 0;
    int _visits = 0;
    std::map<std::string, int> _used;  // how often each target was tapped in this visit
    bool _hasUsedMenu = false;         // true if all entries of the menu were opened in this visit
};
