#include <random>
#include <regex>

#include "game.hpp"

#ifdef DEVELOPMENT  // cheats create the kingdom

namespace {

int fromEnvironment(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

// Taps and drags at random in a kingdom that has everything. STRESS_MINUTES=30 continues for 30 minutes, SEED=3 uses
// other random numbers, and PICTURES=DIR saves a picture if there is no way back.
class AVandal : public testing::Test {
protected:
    AVandal() {
        start();
        play("key 9\nkey D\nkey B\nkey B\nkey B\nkey I\nkey E\ntap Lots/Farm\ntap LotPanel/Build\ntap MenuButton");
        for (const char* cheat : {"Add100Levels", "LevelUp", "AddBlueprints", "AddChest1", "AddChest3"})
            play(std::string("tap Cheats/") + cheat);
        play("tap CloseMenu");
    }

    void start() {
        _game.emplace(_machine, std::vector<std::string>{"--cheats", "--data", _machine / "data"});
        play("until LoadingScreen/Cover shown 60\nuntil LoadingScreen/Cover gone 60");
        std::tie(_width, _height) = std::pair(540, 960);
    }
    void play(const std::string& script) {
        _script += script + '\n';
        _game->Play(script);
    }
    bool sees(const std::string& node) { return _game->Ask("until " + node + " shown 0") == "ok"; }
    int below(int limit) { return int(_random() % limit); }
    template <class List> const auto& anyOf(const List& list) { return list[below(int(std::size(list)))]; }

    std::string anywhere() { return std::to_string(below(_width)) + ',' + std::to_string(below(_height)); }
    std::string target() {
        const std::string all = _game->Ask("targets");
        const std::regex place(R"(\[(\d+,\d+) )");
        const std::vector<std::string> places(std::sregex_token_iterator(all.begin(), all.end(), place, 1), {});
        return places.empty() ? anywhere() : anyOf(places);
    }

    void resize() {
        static constexpr std::pair<int, int> sizes[] = {{540, 960}, {432, 960}, {720, 960}, {1280, 720}};
        std::tie(_width, _height) = anyOf(sizes);
        play("resize " + std::to_string(_width) + 'x' + std::to_string(_height));
    }
    // Keeps a finger pressed while it moves, even if the scene beneath it changes.
    void hold() {
        play("tap " + target() + "\ntouch " + anywhere());
        for (int moves = below(40); moves > 0; --moves) play("touch " + anywhere());
        play("lift " + anywhere());
    }
    void act() {
        const int action = below(100);
        if (action < 60) play("tap " + target());
        else if (action < 70) play("tap " + anywhere());
        else if (action < 80)
            play("drag " + anywhere() + ' ' + std::to_string(below(600) - 300) + ' ' +
                 std::to_string(below(600) - 300));
        else if (action < 84) play("drag " + target() + " 0 -300");
        else if (action < 90) play("key " + std::string(anyOf(_keys)));
        else if (action < 92) play("wheel " + std::to_string(below(9) - 4));
        else if (action < 93) play("pinch " + std::to_string(0.5 + below(20) / 10.0));
        else if (action < 95) play("minimise\nclock " + std::to_string(below(20000)) + "\nrestore");
        else if (action < 96) resize();
        else if (action < 98) play("network off\nwait " + std::to_string(below(8)) + "\nnetwork on");
        else if (action < 99) play("wait " + std::to_string(below(5)));
        else hold();
        play("wait " + std::to_string(below(30) / 60.0));
        if (sees("ExitGamePopup")) _game->Ask("tap Stay");
    }
    void actOrStartAgain() {
        try {
            act();
        } catch (const std::runtime_error&) {
            if (!_game->Ask("wait 0").ends_with("the game has ended")) throw;
            ASSERT_LE(_game->End(), 1) << _game->Log();  // the game was ended by its own buttons, and has not crashed
            start();
        }
    }

    // Wherever the player is, the back key must lead to the town or the map, and then ask whether to leave the game.
    void expectAWayBack() {
        play("network on\nrestore\nwait 2");
        for (int turn = 0; turn < 40; ++turn) {
            if (sees("ExitGamePopup")) {
                _game->Ask("tap Stay");
                _script.clear();
                return;
            }
            // L ends a fight; Escape is also used, because a page may cover the fight.
            _game->Ask(turn % 2 && sees("FightInterface") ? "key L" : "key Escape");
            play("wait 1");
            for (const char* button : {"Continue", "TakeChest", "LeaveChest", "Popups/Collect",
                                       "LocalAd/Skip"})  // the back key does not close these
                if (sees(button)) _game->Ask(std::string("tap ") + button);
        }
        if (const char* folder = std::getenv("PICTURES")) play("shot " + std::string(folder) + "/dead_end.png");
        ADD_FAILURE() << "no way back from " << _game->Ask("targets") << "\nafter\n" << _script << _game->Log();
    }

    static constexpr const char* _keys[] = {"Escape", "Escape", "Escape", "Enter", "W", "L", "A", "E", "F1", "Left"};
    const Scratch _machine;
    std::optional<Game> _game;
    std::mt19937 _random{unsigned(fromEnvironment("SEED", 1))};
    std::string _script;  // all commands since the last time that there was a way back
    int _width = 540;
    int _height = 960;
};

}

TEST_F(AVandal, FindsNoFaultAndNoDeadEnd) {
    constexpr int turn = 150;  // number of actions before the way back is tested
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(fromEnvironment("STRESS_MINUTES", 0));
    do {
        for (int actions = 0; actions < turn; ++actions) actOrStartAgain();
        expectAWayBack();
        ASSERT_EQ(_game->Log().find("error: caught in"), std::string::npos) << _script;
    } while (std::chrono::steady_clock::now() < end && !HasFailure());
}

#endif
