/*
 * Exercises the debug buttons of a fight in a running scene. The fixture registers the tools, adds
 * their design and begins the fight; Open then places the controls and counts the turns that end
 * from there on. The tests press buttons by name or call their methods directly, let game time
 * pass and look at the battle. One checks that the controls vanish when cheats are disabled.
 */
#include "devtools/fights/debug_controls.hpp"

#include <gtest/gtest.h>

#include "clash/test_fight.hpp"
#include "devtools/fights/setup.hpp"
#include "engine/design/design.hpp"
#include "engine/records/files.hpp"

void devtools::fights::Register(engine::Design& design);

namespace {

using SFL::DebugOnly::DebugBehaviour;

// A running fight with the debug buttons. The game can have cheats enabled or not.
class DebugControls : public testing::Test {
protected:
    DebugControls() {
        devtools::fights::Register(_fight.Design);
        _fight.Design.Add(engine::Files("design/development").Read("fight_debug.json"), "fight_debug.json");
        _fight.Begin();
    }
    void Open(bool hasCheats = true) {
        // The settings go into the container of the new object, so each test chooses for itself
        // whether cheats are enabled.
        _fight.World.Make("FightDebugControls", *_fight.Scene, [=](engine::Container& context) {
            context.Instance(ApplicationSettings{.CheatsEnabled = hasCheats});
        });
        _fight.Frame();
        _turns = _fight.Fight().RoundTimer.TimerFinished.Subscribe([this] { ++_turnsEnded; });
    }
    DebugBehaviour& Buttons() { return _fight.On<DebugBehaviour>("FightDebugControls"); }
    // Starts counting from zero, so turns that ended earlier do not matter.
    int TurnsIn(double seconds) {
        _turnsEnded = 0;
        _fight.Wait(seconds);
        return _turnsEnded;
    }

    TestFight _fight;
    // Read from _fight, so it has to be declared after it.
    const double _turn = _fight.Rules.ClashTurnTime();

private:
    int _turnsEnded = 0;
    // Declared last and so destroyed first: the subscription ends before the fight and the counter
    // that its handler uses.
    engine::Subscription _turns;
};

TEST_F(DebugControls, StopTheFightAtTheEndOfATurnAndStepIt) {
    Open();
    _fight.Wait(_turn / 2);
    _fight.Tap("PauseTurns");
    // The pause comes in the middle of a turn, which may still end. After that no turn may end, as
    // the next wait shows.
    EXPECT_LE(TurnsIn(5 * _turn), 1);
    EXPECT_TRUE(_fight.Fight().IsPaused());
    EXPECT_EQ(TurnsIn(5 * _turn), 0);
    // Opens and closes the fight's settings, which pause the fight.
    for (const bool isShown : {true, false}) _fight.Seen<PauseFightSignal>()(isShown);
    EXPECT_EQ(TurnsIn(5 * _turn), 0);

    const auto turnsAfter = [&](const char* button) {
        _fight.Press(button);
        _fight.Release(button);
        return TurnsIn(5 * _turn);
    };
    // Five turns of time let one turn end, and pressing again gives one more.
    EXPECT_EQ(turnsAfter("OneTurn"), 1);
    EXPECT_EQ(turnsAfter("OneTurn"), 1);
    // The wait need not begin and end with a turn, so four of five are enough.
    EXPECT_GE(turnsAfter("PlayTurns"), 4);
    EXPECT_FALSE(_fight.Fight().IsPaused());
}

TEST_F(DebugControls, ServeBothSides) {
    Open();
    Battle& battle = _fight.Fight();
    const float health = battle.Defender.Health();
    _fight.Parameters.CastleDamageModifier = 2;
    Buttons().DealDamage();
    EXPECT_EQ(battle.Defender.Health(), health - 100);

    // The casts give the list one element type. The unlocked mana is read anew for each player, so
    // effects of the first round on the second player do not disturb the check.
    for (PlayerViewModel* player :
         {static_cast<PlayerViewModel*>(&battle.Attacker), static_cast<PlayerViewModel*>(&battle.Defender)}) {
        const int unlocked = player->ManaPool.GetCurrentUnlockedMana();
        Buttons().UnlockMana();
        EXPECT_EQ(player->ManaPool.GetCurrentUnlockedMana(), unlocked + 1);
        // Adding mana must stop at the unlocked amount, however often the button is pressed.
        for (int mana = 0; mana < 12; ++mana) Buttons().AddMana();
        EXPECT_EQ(player->ManaPool.GetCurrentMana(), player->ManaPool.GetCurrentUnlockedMana());
    }

    _fight.Send("Tank", 0, UnitAllegiance::ATTACKER);
    _fight.Send("Tank", 2, UnitAllegiance::DEFENDER);
    Buttons().DestroyAllUnits();
    _fight.Wait(2 * _turn);
    EXPECT_TRUE(battle.State.AllUnits().empty());

    // Uses something up first, so that the reset has something to undo.
    battle.Attacker.Resources.Deplete(10);
    Buttons().ResetGameTime();
    EXPECT_EQ(battle.Attacker.Resources.PercentileFinished(), 1);
    // Comes last, because it decides the fight.
    Buttons().WinGame();
    EXPECT_TRUE(battle.Game.HasAttackerWon());
}

TEST_F(DebugControls, GoFromAGameWithoutCheats) {
    Open(false);
    _fight.Frame();
    EXPECT_FALSE(_fight.Scene->Find("FightDebugControls"));
}

}
