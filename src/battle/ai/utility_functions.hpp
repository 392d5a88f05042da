#pragma once
// The options among which the castle chooses. Each rates itself, with -1 if it is impossible.
#include "ai_commands.hpp"

namespace SFL::Clashes {

// What all options of a fight work with.
struct AIContext {
    AIBrain& Brain;
    Communication::ClashActionLog& Log;
    engine::RandomGenerator& Random;
};

// An option of one decision.
class UtilityFunction {
public:
    struct Weighting {
        float Weight;
        float RandomFactor;  // added to the weight
    };

    UtilityFunction(const AIContext& context, Weighting weighting);
    virtual ~UtilityFunction() = default;

    virtual float CalculateValue() = 0;
    virtual std::string CommandString() = 0;                    // for the log; evaluates anew
    virtual std::unique_ptr<IAICommand> CreateCommand() const;  // from its last evaluation; waits unless overridden

protected:
    static constexpr float impossible = -1;

    std::string valueText(float value) const;
    int mana() const { return _player.ManaPool.GetCurrentMana(); }
    int missingMana() const;  // to play the whole hand

    AIContext _context;
    PlayerViewModel& _player;
    const ClashAIConfigs& _numbers;
    float _randomFactor;
    float _weight;  // with the random factor
};

// One card into one lane: to catch up there, to stop an enemy, or to push on where the castle is ahead.
class PlayCardUtilityFunction : public UtilityFunction {
public:
    PlayCardUtilityFunction(const AIContext& context, Weighting weighting, Card card, const LaneRating& lane)
        : UtilityFunction(context, weighting), _card(std::move(card)), _lane(lane) {}
    float CalculateValue() override;
    std::string CommandString() override;
    std::unique_ptr<IAICommand> CreateCommand() const override;

private:
    Card _card;
    const LaneRating& _lane;
    float _urgency = 0;
    float _balance = 0;
    float _dodge = 0;
};

// The bar that every other option has to clear.
class PlayNothingUtilityFunction : public UtilityFunction {
public:
    using UtilityFunction::UtilityFunction;
    float CalculateValue() override { return _weight; }
    std::string CommandString() override;
};

// Saves up for the cards in the hand while no lane needs help.
class ConserveManaUtilityFunction : public UtilityFunction {
public:
    ConserveManaUtilityFunction(const AIContext& context, Weighting weighting, LaneRatings lanes)
        : UtilityFunction(context, weighting), _lanes(std::move(lanes)) {}
    float CalculateValue() override;
    std::string CommandString() override;

private:
    LaneRatings _lanes;
};

// Plays any card rather than let a full pool go to waste.
class UseManaUtilityFunction : public UtilityFunction {
public:
    UseManaUtilityFunction(const AIContext& context, Weighting weighting, LaneRatings lanes)
        : UtilityFunction(context, weighting), _lanes(std::move(lanes)) {}
    float CalculateValue() override;
    std::string CommandString() override;
    std::unique_ptr<IAICommand> CreateCommand() const override;

private:
    LaneRatings _lanes;
    Card _cardToPlay;
    Lane* _laneToPlayIn = nullptr;
};

// Trades a double or a cheapest card for mana.
class DiscardCardsUtilityFunction : public UtilityFunction {
public:
    using UtilityFunction::UtilityFunction;
    float CalculateValue() override;
    std::string CommandString() override;
    std::unique_ptr<IAICommand> CreateCommand() const override;

private:
    Card _cardToBeDiscarded;
};

// Waits for more cards when the whole hand could not save a lane.
class PreserveCardUtilityFunction : public UtilityFunction {
public:
    using UtilityFunction::UtilityFunction;
    float CalculateValue() override;
    std::string CommandString() override;
};

// Buys a card when mana is plenty and the hand is thin.
class DrawCardsUtilityFunction : public UtilityFunction {
public:
    using UtilityFunction::UtilityFunction;
    float CalculateValue() override;
    std::string CommandString() override;
    std::unique_ptr<IAICommand> CreateCommand() const override;
};

}
