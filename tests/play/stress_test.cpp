#include "random_player.hpp"

#ifdef DEVELOPMENT  // cheats create the kingdom

namespace {

// Taps and drags at random in a kingdom that has everything. STRESS_MINUTES=30 continues for 30 minutes.
class AVandal : public RandomPlayer {
protected:
    AVandal() : RandomPlayer(fromEnvironment("SEED", 1)) {
        start({"--cheats"}, Game::Player::Seasoned);
        play("key 9\nkey D\nkey B\nkey B\nkey B\nkey I\nkey E\ntap Lots/Farm\ntap LotPanel/Build\ntap MenuButton");
        for (const char* cheat : {"Add100Levels", "LevelUp", "AddBlueprints", "AddChest1", "AddChest3"})
            play(std::string("tap Cheats/") + cheat);
        play("tap CloseMenu");
    }

    bool sees(const std::string& node) { return _game->Ask("until " + node + " shown 0") == "ok"; }
    std::string target() {
        const std::vector<Game::Target> targets = _game->Targets();
        return targets.empty() ? anywhere() : anyOf(targets).At;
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
            start({"--cheats"}, Game::Player::Seasoned);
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
                                       "LocalAd/Skip"})  // some of these ignore the back key
                if (sees(button)) _game->Ask(std::string("tap ") + button);
        }
        failAtDeadEnd(_script);
    }

    static constexpr const char* _keys[] = {"Escape", "Escape", "Escape", "Enter", "W", "L", "A", "E", "F1", "Left"};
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
