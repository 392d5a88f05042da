#include "battle/ai/rigged_ai_settings_setter.hpp"
#include "battle_fixture.hpp"
#include "engine/design/register.hpp"
#include "foundation/config/config.hpp"

using namespace testing;

class CastleAI : public BattleTest {
protected:
    // Gives the castle one card for each of these costs, each of a different kind, and leaves one more in its deck.
    void Open(const std::vector<int>& costs, int mana, int unlocked) {
        _numbers.clashCardHandConfigs._startCards = int(costs.size());
        _parameters.AiDrawType = DrawType::RIGGED;
        _parameters.DefenderStartMana = mana;
        _parameters.DefenderManaUnlocked = unlocked;
        Cards& deck = _arena.Defender.DefendingDeck;
        deck.clear();
        for (const int cost : costs) deck.push_back(CardOf({.Mana = cost, .Id = {char('A' + deck.size())}}));
        deck.push_back(CardOf({.Id = "Z"}));
        _arena.Open();
    }

    const LaneRating& Rating(int lane) {
        Fight().AI.Brain.CalculateState();
        return *Fight().AI.Brain.Lanes()[lane];
    }

    std::vector<float> Values() {
        Fight().AI.Brain.CalculateState();
        std::vector<float> values;
        for (const auto& option : Fight().AI.Utilities.CreateFunctions()) values.push_back(option->CalculateValue());
        return values;
    }

    void Decide() {
        Fight().AI.Brain.CalculateState();
        Fight().AI.Utilities.CreateBestCommand()->Execute();
    }
};

TEST_F(CastleAI, WeighsUnitsByCostLevelAndWhatTheyCounter) {
    Put(ATTACKER, 10, {.Mana = 3, .Level = 2});    // strength 3.72; as a semi counter of its own kind it counts * 0.868
    Put(DEFENDER, 30, {.Moves = Air, .Mana = 2});  // the castle's direct counter to the player's unit
    Put(DEFENDER, 30, {.Hits = {Air}, .Mana = 0});  // strength 0.5; as it counters nothing, it counts * 0.34
    EXPECT_NEAR(Rating(0).StrengthDifference, 3.72 - 2.5, 1e-5);
    EXPECT_NEAR(Rating(0).ChangeNecessity, 3.72 * 0.868 - 2 - 0.17, 1e-5);
}

TEST_F(CastleAI, ALaneIsUrgentWhileNothingStopsAnEnemy) {
    const std::tuple<int, Soldier, float> cases[] = {{30, {}, 0.5f + 10 / 41.f},
                                                     {30, {.Hits = {Air}}, 0},
                                                     {30, {.Moves = Air, .Hits = {}}, 0},
                                                     {20, {.Hits = {Air}}, 0.5f + 10 / 41.f}};
    for (const auto& [field, guard, urgency] : cases) {
        _arena.Open();
        Put(ATTACKER, 20, {.Moves = Air});
        Put(DEFENDER, field, guard);
        EXPECT_FLOAT_EQ(Rating(0).Urgency, urgency);
    }
}

TEST_F(CastleAI, RatesItsResourceOptions) {
    _numbers.clashManaConfigs._amountOfManaForGraveyardDrop = 1;
    const struct {
        std::vector<int> Hand;
        int Mana, Unlocked;
        int EnemyCost;
        // The values of these options: play nothing, conserve mana, use mana, discard, preserve cards, draw.
        std::vector<float> Values;
    } cases[] = {{{}, 2, 3, 0, {0.05f, 0, -1, -1, 0, 4}},
                 {{}, 0, 3, 5, {0.05f, 0, -1, -1, 4.34f, -1}},
                 {{5, 4}, 1, 3, 0, {0.05f, 3.25f, -1, 0, 0, -1.5f}},
                 {{5}, 2, 2, 0, {0.05f, -1, -1, -0.4f, 0, 0}},
                 {{1}, 2, 2, 0, {0.05f, -1, 0.375f, -0.4f, 0, 0}},
                 {{2}, 1, 3, 5, {0.05f, 0, -1, -0.05f, (2.604f - 0.5f) * 0.93f, -0.5f}},
                 {{1, 1, 1, 1, 1}, 0, 3, 0, {0.05f, 2.5f, -1, 0.7f, -1, -1}}};
    for (const auto& each : cases) {
        Open(each.Hand, each.Mana, each.Unlocked);
        if (each.EnemyCost > 0) Put(ATTACKER, 10, {.Mana = each.EnemyCost});
        const std::vector<float> values = Values();
        EXPECT_THAT(std::vector(values.end() - 6, values.end()), Pointwise(FloatNear(1e-4f), each.Values));
    }
}

TEST_F(CastleAI, PushesOnWhereItIsAheadWhenTheCampIsWeak) {
    Open({2, 4}, 3, 5);
    Put(DEFENDER, 30, {.Mana = 5}, 1);
    Fight().Attacker.Resources.Deplete(1000);
    const float dodge = std::pow(0.5f, 1.6f) * 10 * (5 * 0.34f) * 0.9f * 0.3f;
    const std::vector<float> values = Values();
    EXPECT_THAT(std::vector(values.begin(), values.begin() + 6),
                Pointwise(FloatNear(1e-4f), std::vector<float>{0, dodge, 0, -1, -1, -1}));
}

TEST_F(CastleAI, PaysMoreForEachCardThatItBuys) {
    Open({}, 4, 5);
    Decide();
    EXPECT_EQ(Fight().AI.Brain.Knowledge.CardsDrawnAmount, 1);
    EXPECT_EQ(Fight().Defender.ManaPool.GetCurrentMana(), 3);
    EXPECT_EQ(Letters(Fight().Defender.CardHand.GetCards()), "Z");
}

TEST_F(CastleAI, WaitsWhenUsingManaWinsWithoutACard) {
    _numbers.clashAIConfigs.UseManaUtilityConfig.WeightRange = 100;
    Open({1}, 1, 5);
    for (int decision = 0; decision < 30; ++decision) Decide();
    EXPECT_THAT(Fight().State.AllUnits(), IsEmpty());
}

TEST_F(CastleAI, ChainsItsCommandsUpToTheLimitEvenIntoAPause) {
    _numbers.clashAIConfigs.MaxAICommandsPerTurn = 3;
    Open({1, 1, 1, 1, 1}, 9, 10);
    Put(ATTACKER, 10, {.Mana = 30});
    _numbers.clashAIConfigs.PreserveCardUtilityConfig.Weight = 0;
    Fight().Start();
    Pass(0.35f);
    _arena.Pause(true);
    for (int look = 0; look < 5; ++look) {
        _journal.Write(std::to_string(Fight().State.Lanes[0].DefenderUnits().size()));
        Pass(0.31f);
    }
    EXPECT_EQ(_journal.Read(), "1 2 3 3 3");
}

TEST_F(CastleAI, SkipsTurnsOnlyWhenTheFightAllowsIt) {
    _numbers.clashAIConfigs.SkipTurnProbability = 1;
    for (const bool maySkip : {false, true}) {
        _parameters.UseAITurnSkip = maySkip;
        Open({1}, 2, 2);
        Fight().Start();
        Pass(5);
        EXPECT_EQ(Fight().State.AllUnits().empty(), maySkip);
    }
}

TEST_F(CastleAI, StaysOutOfBlockedLanesWhenRigged) {
    PrepareMatch(_arena, _data.StartDeck(), _data.StartDeck());
    _arena.RiggedAI.IsAIRigged = true;
    for (const auto& [blocked, open] : {std::pair<std::vector<int>, std::set<int>>({1}, {0, 2}), {{0, 1, 2}, {}}}) {
        _arena.RiggedAI.BlockedLaneIds = blocked;
        std::set<int> used;
        const engine::Subscription plays = _arena.Observer.ClashActions.OnAdded.Subscribe([&](const ClashAction&) {
            if (const auto* play = _arena.Observer.ClashActions.Last<UnitPlayedClashAction>())
                used.insert(play->LaneNumber);
        });
        for (int seed = 0; seed < 5; ++seed) PlayFight(_arena, Tactic::RandomLane, seed);
        EXPECT_EQ(used, open);
    }
}

TEST(ALessonsScene, BlocksLanesForTheNextFight) {
    engine::Design design;
    design.Register<RiggedAISettingsSetter>();
    design.Add(R"({ "name": "Lesson", "RiggedAISettingsSetter": { "_rigAI": true, "_lanesBlocked": [0, 2] } })",
               "test");
    RiggedAISettings settings;
    engine::World world(design, [&](engine::Container& context) { context.Instance(settings); });
    world.Make("Lesson", world.Root());
    world.Step(StepSeconds);
    EXPECT_TRUE(*settings.IsAIRigged);
    EXPECT_THAT(*settings.BlockedLaneIds, ElementsAre(0, 2));
}
