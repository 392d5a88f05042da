#include "utility_functions.hpp"

#include <cmath>

#include "battle/number_text.hpp"
#include "engine/core/random.hpp"
#include "foundation/config/clash_ai_sections.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

static bool isCastleBehind(const LaneRating* lane) { return lane->ChangeNecessity > 0; }
static bool needsHelp(const LaneRating* lane) { return isCastleBehind(lane) || lane->Urgency > 0; }
static int manacostOf(const Card& card) { return card->UnitCreationData.Manacost; }

UtilityFunction::UtilityFunction(const AIContext& context, Weighting weighting)
    : _context(context),
      _player(context.Brain.Knowledge.MyPlayerModel),
      _numbers(context.Brain.Knowledge.Numbers()),
      _randomFactor(weighting.RandomFactor),
      _weight(weighting.Weight + weighting.RandomFactor) {}

std::unique_ptr<IAICommand> UtilityFunction::CreateCommand() const { return std::make_unique<IdleAICommand>(); }

std::string UtilityFunction::valueText(float value) const {
    return " [Value] " + NumberText(value) + " [Rand] " + NumberText(_randomFactor);
}

int UtilityFunction::missingMana() const {
    int costs = 0;
    for (const Card& card : _player.CardHand.GetCards()) costs += manacostOf(card);
    return std::max(costs - mana(), 0);
}

float PlayCardUtilityFunction::CalculateValue() {
    if (!PlayCardsService::CanPlayCard(_player.ManaPool, *_card)) return impossible;
    const ClashAIPlayCardUtilityConfig& factors = _numbers.ClashAIPlayCardUtilityConfig_;
    const AIBrain& brain = _context.Brain;
    const UnitCreationData& card = _card->UnitCreationData;
    const float necessity = _lane.ChangeNecessity;

    _balance =
        brain.Impact.RateAbsoluteImpactOnBalance(_lane, card, _randomFactor) * _weight * factors.BalanceImpactFacor;
    _urgency = brain.Impact.RateAbsoluteImpactOnUrgency(_lane, card, std::max(necessity, 0.f)) *
               factors.UrgendcyImpactFacor * _weight;

    const float campDamage = 1 - brain.Knowledge.OpponentPlayerModel.Resources.PercentileFinished();
    const float boldness = std::pow(campDamage, factors.AttackerLifePower) * factors.AttackerLifeDodgeImpactFactor +
                           brain.GetMostInbalancedLane().ChangeNecessity * factors.DodgeUrgencyImpactFactor;
    const float resistance = boldness * necessity * factors.DodgeImpactFactor;
    _dodge = resistance < 0 ? -resistance * _weight : 0;
    return _dodge + (_balance + _urgency);
}

std::string PlayCardUtilityFunction::CommandString() {
    const float value = CalculateValue();
    return "[Command] PlayCard [Paramters] Card:" + IdOf(_card) + " | Lane:" + std::to_string(_lane.Lane->Id) +
           " [Value] " + NumberText(value) + " Urgency " + NumberText(_urgency) + " balanceImpact " +
           NumberText(_balance) + " dodge " + NumberText(_dodge) + " [Rand] " + NumberText(_randomFactor);
}

std::unique_ptr<IAICommand> PlayCardUtilityFunction::CreateCommand() const {
    return std::make_unique<PlayCardAICommand>(_player, _card, *_lane.Lane, _context.Log);
}

std::string PlayNothingUtilityFunction::CommandString() {
    return "[Command] PlayNothing [Paramters] NONE" + valueText(CalculateValue());
}

float ConserveManaUtilityFunction::CalculateValue() {
    if (!_player.ManaPool.CanRegenerate()) return impossible;
    const int missing = missingMana();
    if (std::ranges::any_of(_lanes, needsHelp) || missing == 0) return _randomFactor;
    const ClashAIConserveManaUtilityConfig& factors = _numbers.ConserveManaUtilityConfig;
    const int emptySlots = _player.CardHand.MaxCardsNumber() - _player.CardHand.CurrentCardsNumber();
    return _weight *
           (factors.MissingManaImpactFactor * float(missing) + factors.MissingCardsImpactFactor * float(emptySlots));
}

std::string ConserveManaUtilityFunction::CommandString() {
    return "[Command] ConserveMana [Parameters] NONE" + valueText(CalculateValue());
}

float UseManaUtilityFunction::CalculateValue() {
    Cards playable = _player.CardHand.GetCards();
    std::erase_if(playable, [&](const Card& card) { return manacostOf(card) > mana(); });
    if (playable.empty() || _lanes.empty()) return impossible;
    if (_player.ManaPool.CanRegenerate()) return _randomFactor;

    _cardToPlay = _context.Random.Pick(playable);
    if (std::ranges::any_of(_lanes, needsHelp)) {
        _laneToPlayIn = _context.Random.Pick(_lanes)->Lane;
        return _randomFactor;
    }
    const LaneRating* weakest = *std::ranges::max_element(_lanes, {}, &LaneRating::StrengthDifference);
    _laneToPlayIn = weakest->Lane;
    // The value is 0 at a difference of -5 or less, and the whole weight at 5 or more.
    const float value = (weakest->StrengthDifference + 5) / (10 / _weight);
    return value < 0 ? 0 : std::min(value, _weight);
}

std::string UseManaUtilityFunction::CommandString() {
    const float value = CalculateValue();
    const std::string lane = _laneToPlayIn ? std::to_string(_laneToPlayIn->Id) : "NULL";
    return "[Command] UseMana [Parameters] Card:" + IdOf(_cardToPlay) + " | Lane:" + lane + valueText(value);
}

// This option can win by its random factor alone, without a card. Then the AI waits.
std::unique_ptr<IAICommand> UseManaUtilityFunction::CreateCommand() const {
    if (!_cardToPlay) return UtilityFunction::CreateCommand();
    return std::make_unique<PlayCardAICommand>(_player, _cardToPlay, *_laneToPlayIn, _context.Log);
}

// All cards whose kind is in the hand more than once. If there are none, the cheapest cards.
static Cards spareCardsOf(const Cards& hand) {
    Cards spare;
    for (const Card& card : hand)
        if (std::ranges::count(hand, IdOf(card), IdOf) > 1) spare.push_back(card);
    if (!spare.empty()) return spare;
    const int lowestCost = manacostOf(std::ranges::min(hand, {}, manacostOf));
    for (const Card& card : hand)
        if (manacostOf(card) == lowestCost) spare.push_back(card);
    return spare;
}

float DiscardCardsUtilityFunction::CalculateValue() {
    const CardHandViewModel& hand = _player.CardHand;
    if (hand.Empty()) return impossible;
    const Cards candidates = spareCardsOf(hand.GetCards());
    _cardToBeDiscarded = _context.Random.Pick(candidates);

    const ClashAIDiscardCardUtilityConfig& factors = _numbers.DiscardCardUtilityConfig;
    float value = factors.CardAmountImpactFactor * float(hand.CurrentCardsNumber() - factors.MinCardAmount);
    if (hand.Full()) value += factors.CardHandFullImpactFactor;
    value += factors.CurrentManaImpactFactor * float(mana());
    if (!_player.ManaPool.CanRegenerate()) value += factors.ManaFullImpactFactor;
    value += factors.ManaPerDiscardedCardImpactFactor * float(_player.ManaPerDiscardedCard);
    return value * _weight;
}

std::string DiscardCardsUtilityFunction::CommandString() {
    const std::string card = IdOf(_cardToBeDiscarded);
    return "[Command] DiscardCards [Parameters] Card:" + card + valueText(CalculateValue());
}

std::unique_ptr<IAICommand> DiscardCardsUtilityFunction::CreateCommand() const {
    if (!_cardToBeDiscarded) return UtilityFunction::CreateCommand();
    return std::make_unique<DiscardCardAICommand>(_player, _cardToBeDiscarded);
}

float PreserveCardUtilityFunction::CalculateValue() {
    const CardHandViewModel& hand = _player.CardHand;
    if (!hand.CanDraw()) return impossible;
    const AIBrain& brain = _context.Brain;
    const float missingBalance = brain.Impact.MissingBalanceIfAllCardsPlayed(hand.GetCards(), brain.Lanes());
    if (missingBalance <= 0) return _randomFactor;
    const ClashAIPreserveCardUtilityConfig& factors = _numbers.PreserveCardUtilityConfig;
    const float need =
        factors.MissingManaImpactFactor * float(missingMana()) + missingBalance * factors.MissingBalanceImpactFactor;
    return need * _weight * std::pow(factors.CardsInHandFactorPowerBase, float(hand.CurrentCardsNumber()));
}

std::string PreserveCardUtilityFunction::CommandString() {
    return "[Command] PreserveCard [Paramters]" + valueText(CalculateValue());
}

float DrawCardsUtilityFunction::CalculateValue() {
    const AIKnowledge& knowledge = _context.Brain.Knowledge;
    const CardHandViewModel& hand = _player.CardHand;
    const DrawCardService service(knowledge.Config);
    if (!service.CanDrawCard(_player.ManaPool, hand, knowledge.CardsDrawnAmount)) return impossible;
    const ClashAIDrawCardUtilityConfig& factors = _numbers.DrawCardUtilityConfig;
    float value = factors.CurrentManaImpactFactor * float(mana());
    if (hand.Empty()) value += factors.HandEmptyImpactFactor;
    value += factors.HandCardsAmountImpactFactor * float(hand.CurrentCardsNumber());
    return value * _weight;
}

std::string DrawCardsUtilityFunction::CommandString() { return "[Command] DrawCard" + valueText(CalculateValue()); }

std::unique_ptr<IAICommand> DrawCardsUtilityFunction::CreateCommand() const {
    return std::make_unique<DrawCardCommand>(_context.Brain.Knowledge);
}

}
