#include <glm/vec2.hpp>

#include "later_kingdom.hpp"
#include "newcomer.hpp"

#ifdef DEVELOPMENT  // cheats pay for the third town

namespace {

// A player who has just built the third town, and does only what the advisor and the pointing hand show. If the
// environment variable PICTURES names a folder, a picture of each step is saved there.
class APupil : public testing::Test {
protected:
    void SetUp() override {
        LeaveOutTheFirstLessons(_design);
        start({"--cheats"});
        play("until FightPanel/Fight gone 0");
        BuildTowns(*_game, {"Ironford", "Gearwick"});
        play("until MilitaryPopup shown");
        leaveAndComeBack();
    }

    void play(const std::string& script) { _game->Play(script); }
    bool sees(const std::string& node) { return _game->Ask("until " + node + " shown 0") == "ok"; }
    void leaveAndComeBack(const std::vector<std::string>& options = {}) {
        EXPECT_LE(_game->End(), 1) << _game->Log();  // 1: a command has looked for a node that was not there
        start(options);
    }

    // Plays until the last lesson is done. Calls back for each new step.
    void followTheFinger(const std::function<void()>& onNewStep) {
        constexpr int maxTurns = 900;
        for (int turn = 0; turn < maxTurns; ++turn) {
            const std::string shown = step();
            if (shown == "RivalsPopup") return play("wait 2\ntap 400,300\nuntil RivalsPopup gone");
            const bool isChance = shown == "NoCardLeftHint";  // comes only if the cards run out
            if (!shown.empty() && !isChance && !std::ranges::count(_steps, shown)) {
                _steps.push_back(shown);
                play("wait 1");
                look(shown);
                onNewStep();
            } else {
                act(shown);
            }
        }
        look("Stuck");
        throw std::runtime_error("stuck after " + testing::PrintToString(_steps));
    }

    // The list also scrolls, so the hand must show a pull aside.
    void expectAPullAside() {
        play("resize 540x960\nwait 2.5");
        const glm::ivec2 card = placeOf("Tutorial/From");
        glm::ivec2 way{0};
        for (int frame = 0; frame < 200 && std::max(std::abs(way.x), std::abs(way.y)) < 20; ++frame) {
            play("wait 0.02");
            way = placeOf("Tutorial/Dragger") - card;
        }
        EXPECT_GT(way.x, 2 * std::abs(way.y));
    }
    void tapTheFinger() { play("tap " + _game->Ask("where Tutorial/Finger")); }
    const std::string& newestStep() const { return _steps.back(); }

    void expectToHaveLearnedAll() {
        EXPECT_THAT(_steps, testing::ElementsAre("MilitaryPopup", "FirstFightFinger", "PlayCardFinger", "ManaHint",
                                                 "CastleHint", "FirstFightTask", "UnlockChestFinger", "UseKeysFinger",
                                                 "UpgradeUnitFinger", "DeckFinger", "SecondFightFinger",
                                                 "FastDrawFinger", "DiscardFinger", "SecondFightTask"));
        play("tap MenuButton\nuntil League/Lock gone 0\ntap Military/Entry\nuntil ChestsNews text~\"1 of 3\"");
        play("tap Arena/Fight\nuntil AdvicePopup text~name");
    }

private:
    void start(std::vector<std::string> options) {
        options.insert(options.end(), {"--data", _machine / "data", "--design", _design.Folder()});
        _game.emplace(_machine, options, Game::Player::New);
        play("until LoadingScreen/Cover shown 30\nuntil LoadingScreen/Cover gone 30");
    }
    std::string step() {
        std::string layer;
        std::string bracket;
        std::string view;
        std::istringstream(_game->Ask("tree Tutorial")) >> layer >> bracket >> view;
        return view;
    }
    void look(const std::string& name) {
        if (const char* folder = std::getenv("PICTURES"))
            play("shot " + std::string(folder) + "/" + std::to_string(++_pictures) + "_" + name + ".png");
    }
    glm::ivec2 placeOf(const std::string& node) {
        glm::ivec2 place{0};
        char comma = 0;
        std::istringstream(_game->Ask("where " + node)) >> place.x >> comma >> place.y;
        return place;
    }
    void drag(const std::string& from, const std::string& to) {
        play("press " + from + "\npress " + to + "\nrelease " + to);
    }
    void act(const std::string& shown) {
        if (sees("Tutorial/Owl")) play("tap 400,300");
        else if (sees("Tutorial/From")) drag("Tutorial/From", "Tutorial/To");
        else if (sees("Tutorial/Finger")) tapTheFinger();
        else if (sees("OfflineTimePopup/Collect")) play("tap OfflineTimePopup/Collect");
        else if (sees("FightEndPopup/Continue")) play("tap " + _game->Ask("where FightEndPopup/Continue"));
        else if (sees("ChestOpening")) play("tap 270,200");
        else if (sees("OwnMana") && !sees("FightEndPopup") && _isTaught) drag("Slot1", "MiddleLane");
        if (!shown.empty()) _isTaught = shown.ends_with("Task") || _steps.back().ends_with("Task");
        play("wait 1");
    }

    const Scratch _machine;
    OwnDesign _design{_machine};
    std::optional<Game> _game;
    std::vector<std::string> _steps;
    bool _isTaught = false;  // true if the tutorial does not show which card to play next
    int _pictures = 100;
};

}

TEST_F(APupil, WinsBothLessonsFollowingOnlyTheFingerWhileTheWindowIsTurnedAtEveryStep) {
    bool isWide = false;
    followTheFinger([&] { play((isWide = !isWide) ? "resize 1280x720\nwait 0.3" : "resize 540x960\nwait 0.3"); });
    expectToHaveLearnedAll();
}

TEST_F(APupil, WhoLosesALessonIsLedBackIntoIt) {
    leaveAndComeBack({"--cheats"});
    followTheFinger([this] {
        if (!newestStep().ends_with("FightTask")) return;
        play("wait 6\nkey L\nuntil FightEndPopup/Lost shown\nwait 3");
        EXPECT_FALSE(sees("Tutorial/Owl") || sees("Tutorial/Hand")) << "a lesson over the result";
    });
    expectToHaveLearnedAll();
}

TEST_F(APupil, MayUpgradeATroopAgainAndFillAnySlotInTheLessonAboutTheDeck) {
    followTheFinger([this] {
        if (newestStep() != "DeckFinger") return;
        play("key 9\nkey E\ntap UnitUpgradePopup/Upgrade\nuntil UnitUpgradePopup text~\"Level 3\"\nwait 1");
        play("tap UnitUpgradePopup/Close\nwait 1");
        expectAPullAside();
        play("press Tutorial/From\npress Slot6\nrelease Slot6");
        play("until Slot6/Cost text=2\nuntil DeckFinger gone 3");
    });
}

TEST_F(APupil, IsShownAButtonOnlyWhenItAnswers) {
    followTheFinger([this] {
        if (newestStep() != "UseKeysFinger") return;
        play("tap ChestSlot[0]/Tile\nuntil OpenChestNowPopup shown\nwait 0.2\nuntil Tutorial/Finger shown");
        tapTheFinger();
        play("until OpenChestNowPopup gone 0.5");
    });
}

TEST_F(APupil, WhoClosesTheWindowAtEveryStepIsLedBackIntoTheSameLesson) {
    followTheFinger([this] { leaveAndComeBack(); });
    expectToHaveLearnedAll();
}

TEST_F(APupil, WhoLeavesTheGameAtTheFirstVictoryGoesOnWithTheChest) {
    leaveAndComeBack({"--cheats"});
    followTheFinger([this] {
        if (newestStep() != "FirstFightTask") return;
        play("wait 6\nkey W\nuntil FightEndPopup/Won shown\nwait 1");
        leaveAndComeBack();
        play("until UnlockChestFinger shown 30");
    });
    expectToHaveLearnedAll();
}

TEST(AHintAboutTheTime, DoesNotReturnBeforeTheTimeOfTheNextFightRunsOut) {
    const Scratch machine;
    OwnDesign design{machine};
    design.Change("settings/tutorials.json", R"("Tutorials": \[[^\]]*\])", R"("Tutorials": ["TimeHintTutorial"])");
    design.Change(
        "settings/fight_lessons.json",
        R"(("KnowsTheMilitary"|"HasWonFirstLesson"|"HasWonBothLessons"), "TutorialFinishedCondition": \{[^}]*\})",
        R"($1, "ConditionSet": {})");
    design.Change("config/config.json", R"("_gameTime": \d+)", R"("_gameTime": 24)");
    Game game(machine, {"--cheats", "--design", design.Folder()}, Game::Player::New);
    game.Play(R"(
        until Lots shown 30
        until LoadingScreen/Cover gone 30
        tap FightPanel/Fight
        tap AdvicePopup
        tap Editor/Done
        until LittleTimeHint shown 60
        key W
        until FightEndPopup/Continue shown 60
        tap FightEndPopup/Continue
        wait 0.6
        tap TakeChest
        until FightInterface gone 30
        until LoadingScreen/Cover gone 30
        tap FightPanel/Fight
        until FightStart/Call shown 40
        until FightStart/Call gone
        wait 3
        until LittleTimeHint gone 0
        until LittleTimeHint shown 30)");
}

#endif

// This test uses no cheats. It only advances the clock while a town is being built, and for a night.
TEST(ANewcomer, IsLedFromTheFirstMeadowThroughBothLessonsAndBeatsARival) {
    Newcomer player;
    player.MaxSeconds = 60 * 60;
    player.PlayUntil("TownStandsPopup");
    player.Act();
    player.SleepOverNight();
    player.PlayUntil("ReachTownLevel20Popup");
    player.Act();
    player.BuildTown("Gearwick");
    player.PlayUntil("RivalsPopup");
    EXPECT_THAT(player.Steps,
                testing::IsSupersetOf({"MilitaryPopup", "PlayCardFinger", "UnlockChestFinger", "UseKeysFinger",
                                       "UpgradeUnitFinger", "DeckFinger", "FastDrawFinger", "DiscardFinger"}));
    player.Act();
    player.Play("wait 2");
    while (!player.Step().empty()) player.Act();

    Game& game = player.Device();
    const std::string fight =
        "until MenuButton shown 30\nwait 1\ntap MenuButton\ntap Military/Entry\ntap Arena/Fight\n";
    game.Play(fight + "until AdvicePopup text~name\ntap AdvicePopup\ntap Editor/Done\nuntil Rival/Cancel shown");
    game.Play("wait 1\ntap Rival/Cancel\n" + fight + "wait 1\ntap Rival/Cancel\nwait 1\nkey Escape\nwait 1");

    CardPlayer cards(game);
    constexpr int maxFights = 8;
    int fights = 0;
    for (bool hasWon = false; !hasWon; ++fights) {
        ASSERT_LT(fights, maxFights) << "no rival can be beaten";
        game.Play(fight);
        hasWon = cards.PlayFight();
        std::cout << "fight " << fights << (hasWon ? ": won\n" : ": lost\n");
        cards.Leave();
    }
    game.Play(fight + "until FightStart/Call shown 60\nuntil FightEndPopup/Lost shown 150");
    cards.Leave();
    game.Play(fight +
              "until FightStart/Call shown 60\nuntil FightStart/Call gone\nwait 1\ntap SettingsButton\ntap GiveUp\ntap "
              "Concede");
    game.Play("until FightEndPopup/Continue shown 30\nkey Escape\nuntil MenuButton shown 30");
}
