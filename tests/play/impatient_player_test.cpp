#include <regex>
#include <set>

#include "later_kingdom.hpp"
#include "random_player.hpp"

#ifdef DEVELOPMENT  // cheats raise the kingdom

namespace {

using Names = std::set<std::string>;

// The seeds that ./test plays. SEED=3 plays that kingdom instead.
std::vector<int> seeds() {
    if (const char* seed = std::getenv("SEED")) return {std::atoi(seed)};
    return {1, 2};
}

std::string nameOf(const Game::Target& target) { return target.Path.substr(target.Path.rfind('/') + 1); }
bool isWithin(const Game::Target& target, const std::string& node) {
    return target.Path.find('/' + node + '/') != std::string::npos;
}

// Taps at once on whatever can be tapped, before a tutorial step asks for it and while something moves. Fails if there
// is no way back for four minutes of the game, or if an error is logged. PLAY_MINUTES=20 plays that long.
class AnImpatientPlayer : public RandomPlayer, public testing::WithParamInterface<int> {
protected:
    AnImpatientPlayer() : RandomPlayer(GetParam()) {}

    void open() { start(_options, Game::Player::New); }

    void playOn() {
        constexpr double maxSecondsWithoutWay = 240;
        const double end = 60 * fromEnvironment("PLAY_MINUTES", 6);
        try {
            while (_seconds < end) {
                look();
                if (_seconds - _wayWasSeenAt > maxSecondsWithoutWay)
                    return failAtDeadEnd(_script.substr(0, _scriptToWay));
                act();
                tapSomething();  // without another look
                pause();
            }
        } catch (const std::runtime_error& error) {
            ADD_FAILURE() << error.what() << "\nafter\n" << _script;
        }
        // The stand-ins for the social networks let the player refuse to log in.
        const std::regex error("(^|\n)error: (?!SOCIAL - Log in error)[^\n]*");
        const std::string log = _game->Log();
        std::smatch found;
        EXPECT_FALSE(std::regex_search(log, found, error)) << found.str() << "\nafter\n" << _script;
    }

    std::vector<std::string> _options;
    std::string _cheats;  // keys that the player presses now and then

private:
    void look() {
        static const Names ways{"MenuButton", "CloseMenu", "Close",    "Back",      "Cancel",     "Later",
                                "OK",         "Skip",      "Continue", "TakeChest", "LeaveChest", "SettingsButton"};
        _targets = _game->Targets();
        std::erase_if(_targets, isAvoided);
        if (std::ranges::none_of(_targets, [](const auto& target) { return ways.contains(nameOf(target)); })) return;
        _wayWasSeenAt = _seconds;
        _scriptToWay = _script.size();
    }
    // The player does not leave the kingdom, and takes only those cheats that a game could also bring about.
    static bool isAvoided(const Game::Target& target) {
        static const Names cheats{"LevelUp",           "Add10Levels", "Add100Levels",
                                  "UnlockNextSetting", "AddChest1",   "AddChest3"};
        return isWithin(target, "ExitGamePopup") || nameOf(target) == "LogOut" || isWithin(target, "FightDebug") ||
               (isWithin(target, "Cheats") && !cheats.contains(nameOf(target)));
    }

    void act() {
        const int action = below(1000);
        const bool hasWay = _wayWasSeenAt == _seconds;
        if (action < 80 || _targets.empty()) goBack();
        else if (action < 90) play("minimise\nrestore");
        else if (action < 100) resize();
        else if (action < 110 && hasWay) sleep();
        else if (action < 360) followTheFinger();
        else if (action < 362) open();
        else if (action < 480 && !_cheats.empty()) play(std::string("key ") + anyOf(_cheats));
        else playCard();
        pause();
    }
    // What the player aims at may have gone since the last look.
    void attempt(const std::string& command) {
        _script += command + '\n';
        if (_game->Ask(command).ends_with("the game has ended")) throw std::runtime_error("the game has ended");
    }

    // Only while there is a way on, for the earnings of a sleep can end what has no other end.
    void sleep() { play("minimise\nclock " + std::to_string(below(20'000)) + "\nrestore"); }
    // A second Escape would leave the game.
    void goBack() {
        if (!isAskedToLeave()) play("key Escape");
        if (isAskedToLeave()) attempt("tap Stay");
        play("wait 0.2");  // a button clicks a moment after the tap
    }
    bool isAskedToLeave() { return _game->Ask("tree ExitGamePopup 0").starts_with("ExitGamePopup"); }
    void followTheFinger() {
        const std::string from = place("Tutorial/From");
        const std::string finger = place("Tutorial/Finger");
        if (!from.empty()) drag(from, place("Tutorial/To"));
        else if (!finger.empty()) attempt("tap " + finger);
        else tapSomething();
    }
    std::string place(const std::string& node) {
        const std::string answer = _game->Ask("where " + node);
        return answer.starts_with("failed") ? "" : answer;
    }
    void playCard() {
        std::vector<std::string> cards;
        for (const Game::Target& target : _targets)
            if (nameOf(target) == "HandCard") cards.push_back(target.At);
        if (cards.empty()) tapSomething();
        else drag(anyOf(cards), anyOf(std::array{"LeftLane", "MiddleLane", "RightLane"}));
    }
    void drag(const std::string& from, const std::string& to) {
        attempt("press " + from);
        attempt("press " + to);
        attempt("release " + to);
    }

    // What makes the kingdom grow is tapped more often.
    void tapSomething() {
        static const Names useful{"Build", "Upgrade", "Collect", "Claim", "Hire", "TakeChest"};
        static const Names promising{"Fight", "Entry", "Reachable", "Site", "Finish"};
        if (_targets.empty()) return;
        std::vector<int> chances;
        for (const Game::Target& target : _targets)
            chances.push_back(useful.contains(nameOf(target))                                  ? 20
                              : promising.contains(nameOf(target)) || isWithin(target, "Lots") ? 5
                                                                                               : 1);
        std::discrete_distribution<std::size_t> choice(chances.begin(), chances.end());
        attempt("tap " + _targets[choice(_random)].At);
    }

    // A tutorial step makes the player hasty.
    void pause() {
        constexpr double hastySeconds = 6;
        const auto isStep = [](const auto& target) { return isWithin(target, "Tutorial"); };
        if (std::ranges::any_of(_targets, isStep)) _hastyUntil = _seconds + hastySeconds;
        const bool isHasty = _seconds < _hastyUntil || below(2);
        const double seconds = below(isHasty ? 30 : 240) / 60.;
        play("wait " + std::to_string(seconds));
        _seconds += seconds;
    }

    std::vector<Game::Target> _targets;
    double _seconds = 0;  // only the pauses
    double _wayWasSeenAt = 0;
    std::size_t _scriptToWay = 0;  // the length of the script at that time
    double _hastyUntil = 0;
};

}

TEST_P(AnImpatientPlayer, AlwaysFindsAWayOnInANewKingdom) {
    open();
    playOn();
}

TEST_P(AnImpatientPlayer, AlwaysFindsAWayOnInALaterKingdom) {
    OwnDesign design(_machine);
    LeaveOutTheFirstLessons(design);
    _options = {"--cheats", "--design", design.Folder()};
    _cheats = "39DBIEWWW";
    open();
    BuildTowns(*_game, {"Ironford", "Gearwick"});
    playOn();
}

INSTANTIATE_TEST_SUITE_P(Seeds, AnImpatientPlayer, testing::ValuesIn(seeds()), testing::PrintToStringParamName());

#endif
