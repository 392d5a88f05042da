#pragma once
// How the AI rates the battlefield. In all ratings a positive number means that the player is ahead of the castle.
#include <span>

#include "battle/turns/clash_state.hpp"

namespace SFL::Clashes {

// The state of the fight that the AI can read, and what it remembers of its own actions.
struct AIKnowledge {
    AIKnowledge(ClashState& state, const ConfigService& config)
        : State(state), MyPlayerModel(state.Defender), OpponentPlayerModel(state.Attacker), Config(config) {}

    const ClashAIConfigs& Numbers() const;

    ClashState& State;
    DefenderViewModel& MyPlayerModel;
    const AttackerViewModel& OpponentPlayerModel;
    const ConfigService& Config;
    int CardsDrawnAmount = 0;  // cards that the AI has bought in this fight
};

// Tells how well each type of unit counters the enemies of a lane. The best value against any single enemy counts.
class CounterOverview {
public:
    float ValueOf(MovementType movement, MovementType attack) const { return _values[int(movement)][int(attack)]; }
    void Raise(MovementType movement, MovementType attack, float value);

private:
    float _values[2][2] = {};
};

// The ratings of one lane.
struct LaneRating {
    Clashes::Lane* Lane = nullptr;
    float StrengthDifference = 0;  // calculated only from the cost and level of the units
    float ChangeNecessity = 0;     // like StrengthDifference, but weighted by how well each unit counters the enemies
    Clashes::CounterOverview CounterOverview = {};
    float Urgency = 0;  // 0 to 1: how close the foremost enemy that no unit stops is to the castle; 0 if there is none
    const Unit* ClosestUnit = nullptr;
};
using LaneRatings = std::vector<const LaneRating*>;

// Calculates the ratings of lanes and cards on which the AI's options depend.
class AIImpactCalculationService {
public:
    explicit AIImpactCalculationService(const ClashAIConfigs& numbers) : _numbers(numbers) {}

    CounterOverview CalculateCounterOverview(const std::vector<Unit*>& opponents) const;
    float CalculateCounterValue(const CounterOverview& overview, const UnitCreationData& card) const;
    float CalculateUnitStrength(const UnitCreationData& card) const;
    float CalculateUnitStrength(const CounterOverview& overview, const UnitCreationData& card) const;
    LaneRating Rate(Lane& lane) const;

    // The strength that the card adds to a lane in which the castle is behind. For any other lane it returns the
    // default.
    float RateAbsoluteImpactOnBalance(const LaneRating& lane, const UnitCreationData& card, float defaultValue) const;
    float RateAbsoluteImpactOnUrgency(const LaneRating& lane, const UnitCreationData& card, float missingBalance) const;
    // The largest deficit that would remain in any lane if all the cards went there.
    float MissingBalanceIfAllCardsPlayed(const Cards& handCards, const LaneRatings& lanes) const;

private:
    void rateUrgency(LaneRating& rating) const;

    const ClashAIConfigs& _numbers;
};

// Keeps the ratings of all lanes from the last call of CalculateState. If several lanes rate equally, the first wins.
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
