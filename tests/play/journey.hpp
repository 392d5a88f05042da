#pragma once
#include <deque>
#include <map>
#include <random>
#include <set>

#include "game.hpp"

// Plays a new kingdom as a person would: he taps and drags what is shown, and leaves the game while there is nothing
// to do. He tells when something happens for the first time. With a folder for pictures, he leaves one there of every
// view that he meets, in four shapes of the window.
class Traveller {
public:
    explicit Traveller(const std::filesystem::path& pictures);

    void PlayUntil(const std::string& milestone, double maxDays);

private:
    struct Target {
        std::string At, Path, Text;
    };
    struct Lot {
        double Gain = 0, Price = 0;
        double BlockedUntil = 0;  // its next level may need another building first
        bool IsKnown = false;     // its panel has been read
        int Misses = 0;           // taps in a row that did not open its panel, as a popup or a notice got in the way
    };

    void open();
    void leaveAndComeBack();
    bool hasTime() { return now() - _visitBegan < 60 * (_visits ? 8 : 45); }
    void play(const std::string& script) { _game->Play(script); }
    std::string ask(const std::string& command) { return _game->Ask(command); }
    bool sees(const std::string& node) { return ask("until " + node + " shown 0") == "ok"; }
    bool exists(const std::string& node);  // be it beside the screen
    double reads(const std::string& node);
    double now() { return _before + std::stod(ask("clock 0")); }

    void look();
    std::string viewName() const;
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

    // What he may do, the most urgent first. Each says whether he did it.
    bool waitForTheCurtain();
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
    double _before = 0;  // seconds of game time up to its latest start
    std::mt19937 _whim;

    std::vector<Target> _targets;  // what a tap reaches now
    std::deque<std::string> _lastTaps;
    int _vainTurns = 0;  // since something has come of one

    std::set<std::string> _firsts, _tried;
    std::string _town;
    double _arrived = 0, _left = 0;          // when he came into it, and went into the map
    std::map<std::string, Lot> _lots;        // of that town
    std::map<std::string, double> _visited;  // when he was last in each town
    double _visitBegan = 0;
    int _visits = 0;
    std::map<std::string, int> _used;  // in this visit
    bool _hasRunErrands = false;       // likewise
};
