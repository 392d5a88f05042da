#ifdef DEVELOPMENT
#include "game.hpp"

TEST(TheTestFight, IsSetUpPausedSteppedAndWon) {
    const Scratch machine;
    Game game(machine, {"--cheats", "--scene", "FightTestInit"});
    game.Play(R"(
        until PlayerDeck/Slot1/Cost shown 30
        tap PlayerDeck/Slot1/LevelChoice
        tap "Options/5"
        tap Switch
        until Switch/Text text="To Player Deck")");
    for (int slot = 1; slot <= 8; ++slot)
        game.Play("tap OpponentDeck/Slot" + std::to_string(slot) + "/UnitChoice\ntap Options/SteamRifleman");
    game.Play(R"(
        tap CastleHealth
        key Backspace
        type many
        tap StartFight
        wait 1
        until TestFight gone 0
        tap CastleHealth)");
    for (int letter = 0; letter < 12; ++letter) game.Play("key Backspace");
    game.Play(R"(
        type 300
        tap StartFight
        until DeckCreation gone 30
        until FightStart/Call shown 30
        until FightStart/Dim gone 30
        until CastleHealth/Number text=300
        until AIHand/Card1 text~a

        tap PauseTurns
        until PlayTurns shown
        wait 4)");
    const std::string clock = game.Ask("text FightClock/Seconds");
    game.Play("wait 3");
    EXPECT_EQ(game.Ask("text FightClock/Seconds"), clock);
    for (int turn = 0; turn < 5; ++turn) game.Play("tap OneTurn\nwait 2");
    const std::string later = game.Ask("text FightClock/Seconds");
    EXPECT_NE(later, clock);
    game.Play("wait 3");
    EXPECT_EQ(game.Ask("text FightClock/Seconds"), later);

    game.Play(R"(
        tap UnlockMana
        tap AddMana
        tap DrawCard
        tap DealDamage
        until CastleHealth/Number text=250
        tap PlayTurns
        press Slot1
        release MiddleLane
        until Units/SmallAxeLook shown 5
        tap KillAll
        until Units/SmallAxeLook gone
        tap RefillCamp
        tap WinFight
        until PlayerDeck/Slot1/Cost shown 30
        until PlayerDeck/Slot1/LevelChoice text=5
        tap Switch
        until OpponentDeck/Slot2/UnitChoice text=SteamRifleman)");
}

TEST(TheTestFight, KeepsTheCastleInTheMiddleAndPlaysTheScriptedFights) {
    const Scratch machine;
    Game game(machine, {"--cheats", "--scene", "FightTestInit"});
    game.Play(R"(
        until PlayerDeck/Slot1/Cost shown 30
        tap MiddleLane
        tap StartFight
        until Units/EnemySmallAxeLook shown 60
        wait 1)");
    const auto xOf = [&](const std::string& name) { return std::stoi(game.Ask("where " + name)); };
    EXPECT_NEAR(xOf("Units/EnemySmallAxeLook"), xOf("MiddleLane"), 20);
    game.Play(R"(
        tap WinFight
        until PlayerDeck/Slot1/Cost shown 30
        tap Kind
        tap Options/DragonTown
        tap StartScripted
        until Opponent/Name text=Grimscale 30
        until FightStart/Dim gone 30
        until AIHand/Card1 text~a
        tap LoseFight
        until PlayerDeck/Slot1/Cost shown 30)");
}

TEST(TheTestFight, IsPlayedWithAFingerWhereverTheMouseRests) {
    const Scratch machine;
    Game game(machine, {"--cheats", "--scene", "FightTestInit"});
    game.Play(R"(
        until PlayerDeck/Slot1/Cost shown 30
        tap StartFight
        until FightStart/Call shown 30
        until FightStart/Dim gone 30
        until AIHand/Card1 text~a
        tap PauseTurns
        tap UnlockMana
        tap UnlockMana
        tap AddMana
        tap AddMana)");
    for (const auto& [place, unit] : {std::pair{"Graveyard", "SmallAxeLook"}, {"LeftLane", "SmallAxeLook[1]"}}) {
        game.Play(std::string("press ") + place + "\nrelease " + place);
        game.Play("touch Slot1\ntouch MiddleLane\nlift MiddleLane\nwait 0.5");
        game.Play(std::string("until Units/") + unit + " shown 5");
    }
}

TEST(TheTestFight, HoldsTheLineAndDrainsManaIfThisIsChosen) {
    const Scratch machine;
    Game game(machine, {"--cheats", "--scene", "FightTestInit"});
    game.Play(R"(
        until PlayerDeck/Slot1/Cost shown 30
        tap RareRules
        tap StartFight
        until FightStart/Call shown 30
        until FightStart/Dim gone 30
        until Units/ManaDrain(Clone) shown 10
        until MalusGear(Clone) shown 60
        until Malus shown 5)");
}

TEST(TheDebugButtons, ServeARealFightThatTheTerminalLeavesAndRepeats) {
    const Scratch machine;
    Game game(machine, {"--cheats"});
    const std::string inTown = "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\n";
    game.Play(inTown + R"(tap FightPanel/Fight
        until AdvicePopup text~name
        tap AdvicePopup
        tap Editor/Done
        until FightStart/Call shown 40
        until FightStart/Call gone
        until AIHand/Card1 text~a
        key F1
        until TestFightToggle text=Return
        tap TestFightToggle)");
    game.Play(inTown + R"(until TestFightToggle text="Test Fight"
        tap TestFightToggle
        tap HideTerminal
        until FightStart/Call shown 40
        until FightStart/Call gone
        tap LoseFight
        until FightGameOver/Lost shown)");
}

TEST(TheDefenceDeck, KeepsTheCardsThatAreDraggedIntoIt) {
    const Scratch machine;
    Game game(machine, {"--cheats", "--scene", "DefenceDeck"});
    game.Play(R"(
        tap Tiles/Troops
        until Slot1/Cost text=3
        until Slot2/Card gone 0
        press Rows/SmallAxe/Card
        press Rows/SmallAxe/Traits
        until FlyingCard shown 0
        press Slot2
        release Slot2
        until Slot2/Cost text=1
        until Filled shown
        key Escape
        tap Tiles/Troops
        until Slot2/Cost text=1
        until Slot3/Card gone 0)");
}

TEST(TheUnitTester, ShowsEveryMotionOfTheChosenUnit) {
    const Scratch machine;
    Game game(machine, {"--cheats", "--scene", "UnitTest"});
    game.Play("until Units/SmallAxeLook shown 40");
    EXPECT_GT(std::stoi(game.Ask("where Units/SmallAxeLook")), 100);  // the unit is within the window
    game.Play(R"(
        tap Models
        tap Options/SteamRifleman
        until Units/SmallAxeLook gone
        tap Defends
        tap Run
        wait 0.5
        tap Idle
        tap Hurt
        until Units/HitStar(Clone) shown 1
        until Units/HitStar(Clone) gone
        tap Attack
        until Units/HitStar(Clone) shown
        tap Die
        tap Die
        until Units/SteamRiflemanLook(Clone)[2] gone
        until Units/SteamRiflemanLook(Clone) shown)");
}
#endif
