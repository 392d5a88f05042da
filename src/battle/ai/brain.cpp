#include "brain.hpp"

#include "foundation/config/clash_ai_sections.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

const ClashAIConfigs& AIKnowledge::Numbers() const { return Section<ClashAIConfigs>(Config); }

void CounterOverview::Raise(MovementType movement, MovementType attack, float value) {
    float& best = _values[int(movement)][int(attack)];
    best = std::max(best, value);
}

// For every enemy, two kinds of unit count as counters. A direct counter can hit the enemy and cannot be hit back. A
// semi counter can hit it and be hit back. If the enemy hits ground and air, every counter counts as a direct one.
CounterOverview AIImpactCalculationService::CalculateCounterOverview(const std::vector<Unit*>& opponents) const {
    CounterOverview overview;
    for (const Unit* enemy : opponents)
        for (const MovementType attacked : enemy->Values.AttackTypes) {
            const MovementType spared = attacked == MovementType::Ground ? MovementType::Air : MovementType::Ground;
            overview.Raise(spared, enemy->Values.MovementType, _numbers.ValueOfDirectCounter);
            overview.Raise(attacked, enemy->Values.MovementType, _numbers.ValueOfSemiCounter);
        }
    return overview;
}

float AIImpactCalculationService::CalculateCounterValue(const CounterOverview& overview,
                                                        const UnitCreationData& card) const {
    float best = 0;
    for (const MovementType attacked : card.AttackTypes)
        best = std::max(best, overview.ValueOf(card.MovementType, attacked));
    return best;
}

float AIImpactCalculationService::CalculateUnitStrength(const UnitCreationData& card) const {
    const float cost = std::max(float(card.Manacost), _numbers.ZeroCostStrength);
    return cost * (_numbers.AverageStrengthGrowthPerLevel * float(card.Level) + 1);
}

float AIImpactCalculationService::CalculateUnitStrength(const CounterOverview& overview,
                                                        const UnitCreationData& card) const {
    const float base = CalculateUnitStrength(card);
    const float share = _numbers.CounterValueImpactOnUnitStrength;
    return base * (1 - share) + CalculateCounterValue(overview, card) * (base * share);
}

// Sums in double precision, so that the order of the units does not change the result. The options compare the
// difference with 0, where a rounding error would matter.
static float enemyLead(const Lane& lane, const auto& strengthOf) {
    const auto sum = [&](const std::vector<Unit*>& units) {
        double total = 0;
        for (const Unit* unit : units) total += strengthOf(unit->Values);
        return float(total);
    };
    return sum(lane.AttackerUnits()) - sum(lane.DefenderUnits());
}

LaneRating AIImpactCalculationService::Rate(Lane& lane) const {
    LaneRating rating{.Lane = &lane, .CounterOverview = CalculateCounterOverview(lane.AttackerUnits())};
    rating.StrengthDifference = enemyLead(lane, [&](const auto& unit) { return CalculateUnitStrength(unit); });
    rating.ChangeNecessity =
        enemyLead(lane, [&](const auto& unit) { return CalculateUnitStrength(rating.CounterOverview, unit); });
    rateUrgency(rating);
    return rating;
}

static bool isStoppedByTheCastle(const Unit& enemy) {
    return std::ranges::any_of(enemy.GetLane().DefenderUnits(), [&](const Unit* own) {
        const bool sharesItsLayer = own->Values.MovementType == enemy.Values.MovementType;
        return own->CurrentField > enemy.CurrentField &&
               (sharesItsLayer || enemy.CanBeAttackedBy(own->Values.AttackTypes));
    });
}

void AIImpactCalculationService::rateUrgency(LaneRating& rating) const {
    for (const Unit* enemy : rating.Lane->AttackerUnits()) {
        const bool isCloser = !rating.ClosestUnit || enemy->CurrentField > rating.ClosestUnit->CurrentField;
        if (isCloser && !isStoppedByTheCastle(*enemy)) rating.ClosestUnit = enemy;
    }
    if (!rating.ClosestUnit) return;
    const float advance = float(std::max(rating.ClosestUnit->CurrentField, 1)) / float(rating.Lane->NumberOfFields());
    rating.Urgency = advance * (1 - _numbers.MinUrgency) + _numbers.MinUrgency;
}

float AIImpactCalculationService::RateAbsoluteImpactOnBalance(const LaneRating& lane, const UnitCreationData& card,
                                                              float defaultValue) const {
    return lane.ChangeNecessity <= 0 ? defaultValue : CalculateUnitStrength(lane.CounterOverview, card);
}

float AIImpactCalculationService::RateAbsoluteImpactOnUrgency(const LaneRating& lane, const UnitCreationData& card,
                                                              float missingBalance) const {
    const float counter = CalculateCounterValue(lane.CounterOverview, card);
    const float factor = lane.Lane->DefenderUnits().empty() ? _numbers.NoDefUnitInLaneImpactFactorOnUrgency : 1;
    return (_numbers.MissingBalanceImpactOnUrgency * missingBalance + counter * _numbers.CounterImpactOnUrgency) *
           factor;
}

float AIImpactCalculationService::MissingBalanceIfAllCardsPlayed(const Cards& handCards,
                                                                 const LaneRatings& lanes) const {
    float missing = 0;
    for (const LaneRating* lane : lanes) {
        double added = 0;
        for (const Card& card : handCards) added += RateAbsoluteImpactOnBalance(*lane, card->UnitCreationData, 0);
        missing = std::max(missing, lane->ChangeNecessity - float(added));
    }
    return missing;
}

AIBrain::AIBrain(ClashState& state, const ConfigService& config)
    : Knowledge(state, config), Impact(Knowledge.Numbers()) {
    for (Lane& lane : state.Lanes) _ratings.push_back({.Lane = &lane});
}

void AIBrain::CalculateState() {
    for (LaneRating& rating : _ratings) rating = Impact.Rate(*rating.Lane);
}

LaneRatings AIBrain::Lanes(std::span<const int> withoutIds) const {
    LaneRatings lanes;
    for (const LaneRating& rating : _ratings)
        if (std::ranges::count(withoutIds, rating.Lane->Id) == 0) lanes.push_back(&rating);
    return lanes;
}

const LaneRating& AIBrain::GetMostInbalancedLane() const {
    if (_ratings.empty()) throw std::logic_error("the battle has no lane");
    return *std::ranges::max_element(_ratings, {}, &LaneRating::ChangeNecessity);
}

}
