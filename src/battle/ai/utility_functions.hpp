#pragma once
// The options among which the AI chooses. Each option rates itself, with -1 if it is impossible.
#include "ai_commands.hpp"

namespace SFL::Clashes {

// What all options of a fight need.
struct AIContext {
    AIBrain& Brain;
    Communication::ClashActionLog& Log;
    engine::RandomGenerator& Random;
};

// Base of all options.
class UtilityFunction {
public:
    struct Weighting {
        float Weight;
        float RandomFactor;  // added to the weight
    };

    UtilityFunction(const AIContext& context, Weighting weighting);
    virtual ~UtilityFunction() = default;

    virtual float CalculateValue() = 0;
    virtual std::string CommandString() = 0;  // for the log; calculates the value again
    // Carries out what the last CalculateValue chose; by default it waits.
    virtual std::unique_ptr<IAICommand> CreateCommand() const;

protected:
    static constexpr float impossible = -1;

    std::string valueText(float value) const;
    int mana() const { return _player.ManaPool.GetCurrentMana(); }
    int missingMana() const;  // mana that is missing to play all cards in the hand

    AIContext _context;
    PlayerViewModel& _player;
    const ClashAIConfigs& _numbers;
    float _randomFactor;
    float _weight;  // includes the random factor
};

// Plays one card on one lane. It rates high if the castle is behind there, if an enemy comes close, or if the castle is
// far ahead.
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

// Waits. Its value is the threshold that every other option has to exceed.
class PlayNothingUtilityFunction : public UtilityFunction {
public:
    using UtilityFunction::UtilityFunction;
    float CalculateValue() override { return _weight; }
    std::string CommandString() override;
};

// Waits for the mana to play the cards in the hand, while no lane needs help.
class ConserveManaUtilityFunction : public UtilityFunction {
public:
    ConserveManaUtilityFunction(const AIContext& context, Weighting weighting, LaneRatings lanes)
        : UtilityFunction(context, weighting), _lanes(std::move(lanes)) {}
    float CalculateValue() override;
    std::string CommandString() override;

private:
    LaneRatings _lanes;
};

// Plays a random card when the mana is full, because no more mana would be added.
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

// Puts a card back into the deck for mana: one that is in the hand twice, or one of the cheapest.
class DiscardCardsUtilityFunction : public UtilityFunction {
public:
    using UtilityFunction::UtilityFunction;
    float CalculateValue() override;
    std::string CommandString() override;
    std::unique_ptr<IAICommand> CreateCommand() const override;

private:
    Card _cardToBeDiscarded;
};

// Waits for more cards when even the whole hand could not balance a lane.
class PreserveCardUtilityFunction : public UtilityFunction {
public:
    using UtilityFunction::UtilityFunction;
    float CalculateValue() override;
    std::string CommandString() override;
};

// Buys a card when there is much mana and there are few cards in the hand.
class DrawCardsUtilityFunction : public UtilityFunction {
public:
    using UtilityFunction::UtilityFunction;
    float CalculateValue() override;
    std::string CommandString() override;
    std::unique_ptr<IAICommand> CreateCommand() const override;
};

}
