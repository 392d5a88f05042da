/*
 * Turns a scenario, read from JSON, into a battle, and the battle's course into an answer. Answer
 * parses the text and gives it to a ScenarioPlayer, which sets up the arena and then, turn by
 * turn, places the units, plays the turn and writes the state. If the scenario has an ai, the
 * castle's ratings and one decision follow. The answer is written while the battle goes on, so the
 * order of the calls is also the order of the JSON. A failure is thrown as an exception and
 * becomes an error answer.
 */
#include "replay.hpp"

#include "engine/records/record_members.hpp"
#include "foundation/config/clash_ai_sections.hpp"
#include "foundation/config/config.hpp"

namespace {

// The members of these records bear the names of the JSON keys, so renaming one changes the format
// of the scenarios.
struct ReplayCard {
    std::string id;
    int level = 0;
    DESCRIBE(ReplayCard, (id, level))
};

struct ReplayUnit {
    int turn = 0;
    int side = 0;
    int lane = 0;
    std::string id;
    int level = 0;
    DESCRIBE(ReplayUnit, (turn, side, lane, id, level))
};

struct ReplayCastle {
    std::vector<ReplayCard> hand;
    std::vector<ReplayCard> deck;
    int mana = 0;
    int unlocked = 0;
    int drawn = 0;
    DESCRIBE(ReplayCastle, (hand, deck, mana, unlocked, drawn))
};

struct Scenario {
    int turns = 0;
    std::vector<ReplayUnit> units;
    std::optional<ReplayCastle> ai;
    DESCRIBE(Scenario, (turns, units, ai))
};

// Plays one scenario in a fresh battle, and writes its answer.
class ScenarioPlayer {
public:
    ScenarioPlayer(const BattleData& data, const Scenario& scenario)
        : _data(data), _scenario(scenario), _arena(data.Config), _battle(open()) {}

    std::string Play() {
        _out.Open('{');
        openList("turns");
        // The turn that decides the fight is still written before the loop ends. Units for a turn
        // that is not reached are not placed, and their lane and side are not checked.
        for (int turn = 0; turn < _scenario.turns && !_battle.Game.Result(); ++turn) {
            spawnUnitsOf(turn);
            _arena.PlayTurn();
            writeTurn();
        }
        _out.Close(']');
        write("winner", _battle.Game.Result() ? int(_battle.Game.Result()->Winner->Allegiance) : -1);
        if (_scenario.ai) decide();
        _out.Close('}');
        return _out.Finish();
    }

private:
    // The cards of the castle's hand come first in the deck. As the deck deals in order, they are drawn at the start.
    Battle& open() {
        if (!_scenario.ai) return _arena.Open();
        const ReplayCastle& castle = *_scenario.ai;
        for (const auto* cards : {&castle.hand, &castle.deck})
            for (const ReplayCard& card : *cards)
                _arena.Defender.DefendingDeck.push_back(_data.CardOf(card.id, card.level));
        _arena.Parameters.AiDrawType = DrawType::RIGGED;
        _arena.Parameters.DefenderStartMana = castle.mana;
        _arena.Parameters.DefenderManaUnlocked = castle.unlocked;
        Battle& battle = _arena.Open();
        // Replay sets the number of start cards to 0, so the hand is empty here and gets exactly
        // the cards that the scenario lists for it.
        for (std::size_t card = 0; card < castle.hand.size(); ++card)
            if (!battle.Defender.CardHand.DrawCard()) throw std::runtime_error("the hand has too many cards");
        battle.AI.Brain.Knowledge.CardsDrawnAmount = castle.drawn;
        return battle;
    }

    void spawnUnitsOf(int turn) {
        for (int number = 0; number < std::ssize(_scenario.units); ++number) {
            const ReplayUnit& unit = _scenario.units[number];
            if (unit.turn != turn) continue;
            Lane* lane = _battle.State.FindLane(unit.lane);
            if (!lane) throw std::runtime_error("there is no lane " + std::to_string(unit.lane));
            if (unit.side != 0 && unit.side != 1) throw std::runtime_error("a side is 0 or 1");
            // Remembers the unit's place in the scenario's list, which is its number in the
            // answer. writeTurn looks it up with at, which throws for a unit that the scenario did
            // not place.
            _numbers[&lane->SpawnUnit(_data.CardOf(unit.id, unit.level), UnitAllegiance(unit.side))] = number;
        }
    }

    void writeTurn() {
        _out.Open('{');
        write("castle", _battle.Defender.Health());
        write("camp", *_battle.Attacker.Resources.Current());
        openList("units");
        for (const Unit* unit : _battle.State.AllUnits())
            writeRow(_numbers.at(unit), unit->CurrentField, unit->Health());
        _out.Close(']');
        _out.Close('}');
    }

    void decide() {
        DefenderAgent& agent = _battle.AI;
        // The ratings and values are written before the command runs, since it changes the hand,
        // the mana and the lanes that they describe. What is left is written after it.
        agent.Brain.CalculateState();
        _out.Name("ai");
        _out.Open('{');
        openList("lanes");
        for (const LaneRating* lane : agent.Brain.Lanes())
            writeRow(lane->StrengthDifference, lane->ChangeNecessity, lane->Urgency);
        _out.Close(']');
        openList("values");
        for (const auto& option : agent.Utilities.CreateFunctions()) number(option->CalculateValue());
        _out.Close(']');

        agent.Utilities.CreateBestCommand()->Execute();
        openList("hand");
        for (const Card& card : _battle.Defender.CardHand.GetCards())
            _out.Token(engine::ToJson(ReplayCard{IdOf(card), card->UnitCreationData.Level}));
        _out.Close(']');
        write("mana", _battle.Defender.ManaPool.GetCurrentMana());
        write("drawn", agent.Brain.Knowledge.CardsDrawnAmount);
        openList("defenders");
        // Without the cast the call would be ambiguous, as a size converts equally well to the int
        // and the float of the two overloads.
        for (const Lane& lane : _battle.State.Lanes) number(int(lane.DefenderUnits().size()));
        _out.Close(']');
        _out.Close('}');
    }

    void number(int value) { _out.Number(std::int64_t(value)); }
    void number(float value) { _out.Number(value == 0 ? 0.f : value); }  // turns -0 into 0
    void write(const char* name, auto value) {
        _out.Name(name);
        number(value);
    }
    void openList(const char* name) {
        _out.Name(name);
        _out.Open('[');
    }
    void writeRow(auto... values) {
        _out.Open('[');
        (number(values), ...);
        _out.Close(']');
    }

    const BattleData& _data;
    const Scenario& _scenario;
    Arena _arena;
    // Members are set up in the order of their declaration. open(), which supplies this one, may
    // use the three above, but not the two below, which do not exist yet.
    Battle& _battle;
    std::map<const Unit*, int> _numbers;
    engine::JsonWriter _out{engine::JsonForm::Plain};
};

}

// The same scenario should get the same answer, so the random ranges of the AI's options are set
// to 0. No start cards are dealt, because a scenario names its own hand.
Replay::Replay(Balance balance) : Data(balance) {
    Data.MakeBlowsInstant();
    Data.Config.Numbers.clashCardHandConfigs._startCards = 0;
    ClashAIConfigs& ai = Data.Config.Numbers.clashAIConfigs;
    ai.ClashAIPlayCardUtilityConfig_.RandomWeightRange = 0;
    ai.ClashAIPlayNothingUtilityConfig_.WeightRange = 0;
    ai.ConserveManaUtilityConfig.WeightRange = 0;
    ai.UseManaUtilityConfig.WeightRange = 0;
    ai.DiscardCardUtilityConfig.WeightRange = 0;
    ai.PreserveCardUtilityConfig.WeightRange = 0;
    ai.DrawCardUtilityConfig.WeightRange = 0;
}

std::string Replay::Answer(const std::string& scenario) const try {
    // The player keeps a reference to the parsed scenario, a temporary that lives until the end of
    // this statement. Play therefore has to be called right here.
    return ScenarioPlayer(Data, engine::FromJson<Scenario>(scenario)).Play();
} catch (const std::exception& error) {
    return R"({"error":)" + engine::ToJson(std::string(error.what())) + "}";
}
