/*
 * Plays whole fights and checks what must hold from start to end: one seed gives one course, no
 * card is lost, a fight is decided once, and bad input changes nothing. Where a test needs its own
 * decks or parameters, it sets them before the battle opens. Events of the observer go into a
 * journal and errors into a log; reading either one empties it, so a check sees just what is new.
 * The last two tests send written scenarios through Replay.
 */
#include "battle_fixture.hpp"
#include "engine/core/verbose.hpp"
#include "engine/records/json.hpp"
#include "foundation/config/config.hpp"
#include "replay.hpp"

using namespace testing;

class Fights : public BattleTest {
protected:
    Fights() {
        _arena.Observer.OnFightStarted.Add([this] { _journal.Write("started"); });
        _arena.Observer.OnFightWon.Add([this] { _journal.Write("won"); });
        _arena.Observer.OnFightLost.Add([this] { _journal.Write("lost"); });
    }

    // Gives 1 to 10 cards with levels from 0 to 9. A unit may be picked more than once, so decks
    // with duplicates are tried too.
    Cards AnyDeck(engine::RandomGenerator& random) {
        Cards deck(1 + random.Below(10));
        for (Card& card : deck) card = _data.CardOf(random.Pick(_data.Units.Units).Id, random.Below(10));
        return deck;
    }

    void ActAtRandom(engine::RandomGenerator& random) {
        Battle& battle = Fight();
        const int slot = random.Below(5);
        const int action = random.Below(20);
        // One action in 20 is a pause or a resume, and one in four of these pauses. A discard or a
        // fast draw that is not possible now falls through to the attempt to play a card.
        if (action == 0) _arena.Pause(random.Below(4) == 0);
        else if (action == 1 && battle.Attacker.CardHand.GetCard(slot)) battle.DiscardCard(slot);
        else if (action == 2 && battle.Attacker.FastDraw.CanDraw()) battle.Attacker.FastDraw.DrawCard();
        else if (battle.CanPlayCard(slot)) battle.PlayCard(slot, random.Below(3));
    }

    // Mana must lie between 0 and the unlocked crystals, and these must not exceed the maximum.
    // The hand, the deck and the side's units on the field must together hold exactly the cards
    // that the side began with, in whatever order, so a doubled card is noticed as well as a lost
    // one.
    bool IsSound(const PlayerViewModel& side, const Cards& deck) {
        const ManaPoolViewModel& pool = side.ManaPool;
        if (pool.GetCurrentMana() < 0 || pool.GetCurrentMana() > pool.GetCurrentUnlockedMana()) return false;
        if (pool.GetCurrentUnlockedMana() > pool.MaxMana()) return false;
        Cards cards = side.CardHand.GetCards();
        // The cast is unchecked, so it needs a deck that is a CardPile.
        std::ranges::copy(static_cast<CardPile&>(side.CardHand.Deck()).CardsInDeck(), std::back_inserter(cards));
        for (const Unit* unit : Fight().State.AllUnits()) {
            if (unit->CurrentField < 0 || unit->CurrentField >= unit->GetLane().NumberOfFields()) return false;
            if (unit->Allegiance == side.Allegiance) cards.push_back(unit->Template);
        }
        return std::ranges::is_permutation(cards, deck);
    }
};

TEST_F(Fights, OneSeedGivesOneFightWhetherItIsLoggedOrNot) {
    PrepareMatch(_arena, _data.StartDeck(), _data.StartDeck());
    const auto storyOf = [&](int seed) {
        std::string story;
        const engine::Subscription log = _arena.Observer.ClashActions.OnAdded.Subscribe(
            [&](const ClashAction& action) { story += action.LogMessage(); });
        const FightOutcome outcome = PlayFight(_arena, Tactic::RandomLane, seed);
        EXPECT_TRUE(outcome.IsOver);
        return story + std::to_string(outcome.Seconds);
    };
    const std::string first = storyOf(7);
    // Another seed must change the story, or the equality below would prove little. This fight
    // also lies between the two with seed 7, so anything it left in the arena could show up there.
    EXPECT_NE(storyOf(8), first);
    engine::SetVerbose(true);
    EXPECT_EQ(storyOf(7), first);
    EXPECT_THAT(NewLog(), AllOf(HasSubstr("<color=green>[AI]</color> Decisionmaking: [Command] "),
                                HasSubstr("[Command] PlayNothing [Paramters] NONE [Value] 0.05 [Rand] 0, \n"),
                                HasSubstr("<color=red>[AI]</color> Executing: PlayCardAICommand")));
}

TEST_F(Fights, RandomPlayWithRandomDecksBreaksNoInvariant) {
    _numbers.clashAIConfigs.UseManaUtilityConfig.WeightRange = 1;
    _numbers.clashAIConfigs.ClashAIPlayCardUtilityConfig_.RandomWeightRange = 0.2f;
    int decided = 0;
    for (int seed = 0; seed < 2000; ++seed) {
        engine::RandomGenerator random(seed);
        PrepareMatch(_arena, AnyDeck(random), AnyDeck(random));
        Battle& battle = _arena.Open(seed);
        int decisions = 0;
        battle.ClashFinished.Add([&](ClashFinishedSignalArgs) { ++decisions; });
        battle.Start();
        for (int step = 0, stepsAfterTheEnd = 0; step < 400 && stepsAfterTheEnd < 10; ++step) {
            ActAtRandom(random);
            battle.Step(random.Between(0, 0.7f));
            ASSERT_TRUE(IsSound(battle.Attacker, _arena.Attacker.AttackingDeck)) << "seed " << seed;
            ASSERT_TRUE(IsSound(battle.Defender, _arena.Defender.DefendingDeck)) << "seed " << seed;
            // Counts the step in which the fight ends and those after it, as decisions is then 1.
            // Play goes on for ten such steps, to see that a decided fight stays sound and is not
            // decided again.
            stepsAfterTheEnd += decisions;
        }
        ASSERT_LE(decisions, 1);
        ASSERT_THAT(_journal.Read(), AnyOf("started", "started won", "started lost"));
        decided += decisions;
    }
    // More than half of the 2000 fights must reach a decision, or the checks on the end would see
    // too few cases.
    EXPECT_GT(decided, 1000);
}

TEST_F(Fights, TheFirstDecisionIsFinal) {
    // Both blows are fatal, with 5000 damage against 2000 health. The camp falls first, so the
    // fight is lost. The blow on the castle still lands and leaves 2000 - 5000 = -3000, but
    // changes the result no more than the later resume and WinGame do.
    Put(DEFENDER, 5, {.Damage = 5000}, 0);
    Put(ATTACKER, 39, {.Damage = 5000}, 1);
    const Unit& marcher = Put(ATTACKER, 10, {}, 2);
    Fight().Start();
    Pass(2);
    _arena.Pause(false);
    Fight().Game.WinGame();
    Pass(2);
    EXPECT_EQ(_journal.Read(), "started lost");
    EXPECT_EQ(Fight().Defender.Health(), -3000);
    EXPECT_EQ(marcher.CurrentField, 12);
}

TEST_F(Fights, EndWithTheBlowThatTakesExactlyTheLastHealth) {
    for (const bool isCamp : {false, true}) {
        Battle& battle = _arena.Open();
        battle.Start();
        // Both sides are brought down to 1 health, which must not end the fight yet. The last
        // point then decides it, so a health of exactly 0 counts as a fall.
        battle.Defender.DepleteHealth(battle.Defender.Health() - 1, nullptr);
        battle.Attacker.DepleteHealth(battle.Attacker.Resources.Current() - 1, nullptr);
        EXPECT_EQ(_journal.Read(), "started");
        if (isCamp) battle.Attacker.DepleteHealth(1, nullptr);
        else battle.Defender.DepleteHealth(1, nullptr);
        EXPECT_EQ(_journal.Read(), isCamp ? "lost" : "won");
    }
}

TEST_F(Fights, ConcedingLosesWithoutAnEventOfTheObserver) {
    // The game is given up before it starts. Start then meets a decided fight, so even "started"
    // is missing from the journal.
    Fight().Game.LooseGame();
    Fight().Start();
    EXPECT_EQ(Fight().Game.Result()->Winner, &Fight().Defender);
    EXPECT_TRUE(Fight().Game.Result()->Conceded);
    EXPECT_EQ(_journal.Read(), "");
}

TEST_F(Fights, APauseHoldsEveryTimerAndActsOnlyInARunningFight) {
    _arena.Attacker.AttackingDeck = Lettered("AB");
    Fight();
    _arena.Pause(false);
    Pass(1);
    EXPECT_TRUE(std::ranges::none_of(Fight().AllTimers(), &Countdown::IsRunning));
    Fight().Start();
    _arena.Pause(true);
    ASSERT_TRUE(Fight().PlayCard(0, 0));  // lessons pause the fight while the player plays a card
    Pass(5);
    EXPECT_EQ(Fight().GameTimer.GetTime(), 120);
    EXPECT_EQ(Fight().Attacker.ManaPool.GetCurrentMana(), 1);
    _arena.Pause(false);
    // A crystal refills in two seconds. Going just past that brings back one mana, so the 5
    // seconds of the pause did not count towards it.
    Pass(2.1f);
    EXPECT_EQ(Fight().Attacker.ManaPool.GetCurrentMana(), 2);
}

TEST_F(Fights, TheObserverFollowsAFightAndForgetsIt) {
    const GlobalFightObserver& seen = _arena.Observer;
    _arena.Attacker.AttackingDeck = Lettered("ABC");
    seen.IsInFight.addObserver([&] { _journal.Write(seen.IsInFight ? "in" : "out"); });
    _arena.Observer.OnNoCardsInDeck.Add([&] { _journal.Write("dealt"); });
    _arena.Observer.CardsInDeck = 0;  // as an earlier fight may have left it
    EXPECT_EQ(Fight().Attacker.CardHand.Deck().CardsInDeckAmount(), seen.CardsInDeck);
    Fight().Start();
    Fight().Attacker.Resources.Deplete(500);
    // After 30 of 120 seconds, 90 / 120 = 0.75 of the time is left. The camp keeps 1500 of 2000
    // health, and the unlocks at 8, 16 and 24 seconds raise 2 crystals to 5.
    Pass(30);
    EXPECT_NEAR(seen.FightTimePercentile, 0.75, 0.001);
    EXPECT_EQ(seen.SiegeCampHealthPercent, 0.75f);
    EXPECT_EQ(seen.UnlockedMana, 5);
    EXPECT_EQ(seen.CardsInDeck, 0);
    Pass(100);
    EXPECT_TRUE(Fight().IsRunning());  // the fight goes on when its game time is over
    _arena.Fight.reset();
    EXPECT_EQ(_journal.Read(), "in started dealt out");
    EXPECT_EQ(seen.FightTimePercentile, 1.f);
    EXPECT_EQ(seen.AvailableMana, 0);
    EXPECT_THAT(*seen.CardHand, IsEmpty());
}

TEST_F(Fights, BadInputIsLoggedAndChangesNothing) {
    _parameters.PlayerDrawType = DrawType::RIGGED;
    _arena.Attacker.AttackingDeck = {std::make_shared<UnitTemplate>(), CardOf({.Mana = 3, .Id = "A"}), nullptr,
                                     CardOf({.Id = "B"})};
    Battle& battle = Fight();
    EXPECT_THAT(NewLog(), HasSubstr("left out of the deck"));
    // The blank template and the null card were left out, so A is in slot 0 and B in slot 1. The
    // plays fail for different reasons: A costs 3 but there are 2 mana, the lanes are 0 to 2, slot
    // 2 is empty, and slot 5 is outside a hand of five.
    const std::tuple<int, int, const char*> plays[] = {{0, 0, "Couldn't play card (A cost: 3) with mana (2)"},
                                                       {1, 3, "Didn't recognize spawner for lane."},
                                                       {2, 0, "Couldn't play card NULL from cardHand"},
                                                       {5, 0, "Trying to draw a card from outside the hand (5)"}};
    for (const auto& [slot, lane, error] : plays) {
        EXPECT_FALSE(battle.PlayCard(slot, lane));
        EXPECT_THAT(NewLog(), HasSubstr(error));
    }
    EXPECT_FALSE(battle.DiscardCard(-1));
    EXPECT_THAT(NewLog(), HasSubstr("empty slot"));
    EXPECT_EQ(Letters(battle.Attacker.CardHand.GetCollection()), "AB---");
    EXPECT_EQ(battle.Attacker.ManaPool.GetCurrentMana(), 2);
    battle.Start();
    Pass(20);  // the castle's deck is empty
    EXPECT_THAT(battle.State.AllUnits(), IsEmpty());
}

TEST_F(Fights, ACardFromOutsideIsChecked) {
    EXPECT_FALSE(CreateCheckedCard(_data.Units, "Dragon", 0, _data.Config));
    EXPECT_EQ(NewLog(), "error: No Unit with id Dragon fround in UnitSettings.\n");
    // Levels are clamped to the range 0 to 9: -20 becomes 0 and 1000 becomes 9. A log entry is due
    // just where the level had to change, so 9 passes in silence.
    for (const auto& [given, level] : {std::pair(-20, 0), std::pair(9, 9), std::pair(1000, 9)}) {
        EXPECT_EQ(CreateCheckedCard(_data.Units, "Tank", given, _data.Config)->UnitCreationData.Level, level);
        EXPECT_EQ(NewLog().empty(), given == level);
    }
}

TEST_F(Fights, TheLessonsAreAlwaysWonInTimeAndDoingNothingLosesAMatch) {
    for (int seed = 0; seed < 10; ++seed) {
        for (const RiggedFightType lesson :
             {RiggedFightType::TutorialFightBasics, RiggedFightType::TutorialFightAdvanced}) {
            PrepareScriptedFight(_arena, _data, lesson, 0);
            EXPECT_TRUE(PlayFight(_arena, Tactic::Simple, seed, 120).IsWon);
            EXPECT_FALSE(PlayFight(_arena, Tactic::DoNothing, seed, 200).IsOver);
        }
        // The lessons' parameters are still in _arena, and PrepareMatch would not reset them all.
        Arena match(_data.Config);
        PrepareMatch(match, _data.StartDeck(), _data.StartDeck());
        const FightOutcome outcome = PlayFight(match, Tactic::DoNothing, seed);
        EXPECT_TRUE(outcome.IsOver && !outcome.IsWon);
    }
}

TEST(AReplay, AnswersTheTurnsAndTheCastlesDecision) {
    const engine::Json answer = engine::Json::Parse(Replay().Answer(R"(
        {"turns":1,"units":[{"turn":0,"side":0,"lane":1,"id":"SteamAxe","level":0}],
         "ai":{"hand":[{"id":"SmallAxe","level":0}],"deck":[],"mana":1,"unlocked":2,"drawn":0}})"));
    // Counted from 0, option 1 has the highest value, 1.3365, and becomes the command. SmallAxe
    // takes the one mana and goes to lane 1 against the SteamAxe, which leaves an empty hand and
    // the defenders 0, 1, 0. Both texts are parsed, so spacing does not count.
    EXPECT_EQ(answer, engine::Json::Parse(R"(
        {"turns":[{"castle":2000.0,"camp":2000.0,"units":[[0,7,1300.0]]}],"winner":-1,
         "ai":{"lanes":[[0.0,0.0,0.0],[3.0,2.604,0.58536583],[0.0,0.0,0.0]],
               "values":[0.0,1.3365,0.0,0.05,0.0,0.0,-0.05,-1.0,-1.0],"hand":[],"mana":0,"drawn":0,"defenders":[0,1,0]}})"));
}

TEST(AReplay, EndsWithTheFirstFallAndNamesWhatItCannotPlay) {
    const Replay replay;
    const std::string unit = R"({"turns":500,"units":[{"turn":2,"side":1,"level":0,)";
    const engine::Json answer = engine::Json::Parse(replay.Answer(unit + R"("lane":0,"id":"SteamAxe"}]})"));
    EXPECT_EQ(answer.Find("winner")->Text, "1");
    EXPECT_LT(answer.Find("turns")->Parts.size(), 500u);
    // The first text names a lane that does not exist, and the second an unknown unit. The empty
    // one leaves the JSON cut off, so it cannot be parsed.
    for (const char* rest : {R"("lane":3,"id":"SteamAxe"}]})", R"("lane":0,"id":"Dragon"}]})", ""})
        EXPECT_THAT(replay.Answer(unit + rest), StartsWith(R"({"error":)"));
}
