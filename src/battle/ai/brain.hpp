#pragma once
// How the castle sees the board. All ratings are from its side: a positive one means that the player is ahead.
#include <span>

#include "battle/turns/clash_state.hpp"

namespace SFL::Clashes {

// What the AI may look at, and what it remembers.
struct AIKnowledge {
    AIKnowledge(ClashState& state, const ConfigService& config)
        : State(state), MyPlayerModel(state.Defender), OpponentPlayerModel(state.Attacker), Config(config) {}

    const ClashAIConfigs& Numbers() const;

    ClashState& State;
    DefenderViewModel& MyPlayerModel;
    const AttackerViewModel& OpponentPlayerModel;
    const ConfigService& Config;
    int CardsDrawnAmount = 0;  // bought for mana in this fight
};

// How well each type of unit counters the enemies of a lane: the best value against any of them.
class CounterOverview {
public:
    float ValueOf(MovementType movement, MovementType attack) const { return _values[int(movement)][int(attack)]; }
    void Raise(MovementType movement, MovementType attack, float value);

private:
    float _values[2][2] = {};
};

// The three ratings of a lane.
struct LaneRating {
    Clashes::Lane* Lane = nullptr;
    float StrengthDifference = 0;  // by cost and level alone
    float ChangeNecessity = 0;     // the same, weighted by how well each unit counters the enemies
    Clashes::CounterOverview CounterOverview = {};
    float Urgency = 0;  // how near the foremost enemy is that nothing stops; 0 without one
    const Unit* ClosestUnit = nullptr;
};
using LaneRatings = std::vector<const LaneRating*>;

// Turns cards and lanes into the numbers that the options weigh.
class AIImpactCalculationService {
public:
    explicit AIImpactCalculationService(const ClashAIConfigs& numbers) : _numbers(numbers) {}

    CounterOverview CalculateCounterOverview(const std::vector<Unit*>& opponents) const;
    float CalculateCounterValue(const CounterOverview& overview, const UnitCreationData& card) const;
    float CalculateUnitStrength(const UnitCreationData& card) const;
    float CalculateUnitStrength(const CounterOverview& overview, const UnitCreationData& card) const;
    LaneRating Rate(Lane& lane) const;

    // What the card adds to a lane in which the castle is behind; in any other the default.
    float RateAbsoluteImpactOnBalance(const LaneRating& lane, const UnitCreationData& card, float defaultValue) const;
    float RateAbsoluteImpactOnUrgency(const LaneRating& lane, const UnitCreationData& card, float missingBalance) const;
    // The largest deficit that would remain in any lane if all the cards went there.
    float MissingBalanceIfAllCardsPlayed(const Cards& handCards, const LaneRatings& lanes) const;

private:
    void rateUrgency(LaneRating& rating) const;

    const ClashAIConfigs& _numbers;
};

// Keeps the ratings of all lanes as they were at the last CalculateState. Among equals the first lane wins.
class AIBrain {
public:
    AIBrain(ClashState& state, const ConfigService& config);
    AIBrain(const AIBrain&) = delete;

    void CalculateState();
    LaneRatings Lanes(std::span<const int> withoutIds = {}) const;  // in the order of the battlefield
    const LaneRating& GetMostInbalancedLane() const;

    AIKnowledge Knowledge;
    const AIImpactCalculationService Impact;

private:
    std::vector<LaneRating> _ratings;
};

}
