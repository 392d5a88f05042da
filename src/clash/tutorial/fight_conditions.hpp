#pragma once
// What tutorials can ask about the running fight and the deck editor.
#include "battle/bridge/fight_observer.hpp"
#include "shell/conditions/condition.hpp"

class AsyncProcessor;
class MessagingService;

// Something about the fight, which is read from its observer.
class FightCondition : public Condition {
public:
    void Construct(SFL::Communication::GlobalFightObserver& fight) { _fight = &fight; }

protected:
    virtual bool holds() const { return false; }
    void evaluate() { setFulfilled(holds()); }
    template <class... Sources> void evaluateOn(Sources&... sources) {
        (watch(sources.Subscribe(this, [this] { evaluate(); })), ...);
    }
    void holdFromUntilFightIsLeft(engine::Event<>& moment);
    int cardsInHand() const;

    SFL::Communication::GlobalFightObserver* _fight = nullptr;

private:
    DESCRIBE(FightCondition, (), Condition)
};

// A fight's scene is there, or none is.
class FightActiveCondition : public FightCondition {
    void Activate() override;
    bool holds() const override { return *_fight->IsInFight == _shallBeActive; }

    bool _shallBeActive = true;
    DESCRIBE(FightActiveCondition, (_shallBeActive), FightCondition)
};

// Holds from the start of the battle until the fight is left.
class FightStartedCondition : public FightCondition {
    void Activate() override;
    DESCRIBE(FightStartedCondition, (), FightCondition)
};

// Holds from a win until the fight is left. It knows of no win from before it was active.
class FightWonCondition : public FightCondition {
    void Activate() override;
    DESCRIBE(FightWonCondition, (), FightCondition)
};

// Compares a value of the running fight with a border. Any of the chosen comparisons fulfils it.
class FightComparisonCondition : public FightCondition {
protected:
    bool compare(float value, float border) const;

    bool _less = false;
    bool _equals = true;
    bool _larger = false;

private:
    DESCRIBE(FightComparisonCondition, (_less, _equals, _larger), FightCondition)
};

// The mana that the player can spend.
class CurrentManaCondition : public FightComparisonCondition {
    void Activate() override;
    bool holds() const override { return compare(*_fight->AvailableMana, _manaBorder); }

    int _manaBorder = 1;
    DESCRIBE(CurrentManaCondition, (_manaBorder), FightComparisonCondition)
};

// The number of cards in the player's hand.
class CardsAmountInHandCondition : public FightComparisonCondition {
    void Activate() override;
    bool holds() const override { return compare(cardsInHand(), _cardAmountBorder); }

    int _cardAmountBorder = 1;
    DESCRIBE(CardsAmountInHandCondition, (_cardAmountBorder), FightComparisonCondition)
};

// The share of the fight's time that is left.
class FightTimeCondition : public FightComparisonCondition {
public:
    FightTimeCondition() { _equals = false; }

private:
    void Activate() override;
    bool holds() const override { return compare(*_fight->FightTimePercentile, _fightTimePercentage); }

    float _fightTimePercentage = 0.5f;
    DESCRIBE(FightTimeCondition, (_fightTimePercentage), FightComparisonCondition)
};

// The player's hand has no room for another card.
class CardHandFullCondition : public FightCondition {
public:
    void Construct(const ConfigService& config) { _config = &config; }

private:
    void Activate() override;
    bool holds() const override { return *_fight->IsInFight && cardsInHand() >= _config->ClashMaxCards(); }

    const ConfigService* _config = nullptr;
    DESCRIBE(CardHandFullCondition, (), FightCondition)
};

// The player's deck has so many cards left, or any other number.
class CardAmountInDeckCondition : public FightCondition {
    void Activate() override;
    bool holds() const override { return (*_fight->CardsInDeck == _requiredCards) != _notThisAmount; }

    int _requiredCards = 0;
    bool _notThisAmount = false;
    DESCRIBE(CardAmountInDeckCondition, (_requiredCards, _notThisAmount), FightCondition)
};

// The player's deck has run out since this became active.
class NoCardsInDeckCondition : public FightCondition {
    void Activate() override;
    bool holds() const override { return *_fight->CardsInDeck == 0; }
    DESCRIBE(NoCardsInDeckCondition, (), FightCondition)
};

// The player can pay for a card in the hand.
class UnitAffordableCondition : public FightCondition {
    void Activate() override;
    bool holds() const override;

    int _targetHandIndex = -1;  // negative: any slot
    std::string _unitID;        // empty: any
    DESCRIBE(UnitAffordableCondition, (_targetHandIndex, _unitID), FightCondition)
};

// Something about the newest entry of the fight's log. It begins unfulfilled.
class LastActionCondition : public FightCondition {
protected:
    void Activate() override;
    template <class Action> const Action* last() const {
        return *_fight->IsInFight ? _fight->ClashActions.Last<Action>() : nullptr;
    }

private:
    DESCRIBE(LastActionCondition, (), FightCondition)
};

// Either side has failed to play a card.
class UnitFaildToPlayCondition : public LastActionCondition {
    bool holds() const override;
    DESCRIBE(UnitFaildToPlayCondition, (), LastActionCondition)
};

// The player has bought a card from the deck.
class FastDrawCondition : public LastActionCondition {
    bool holds() const override { return last<SFL::Communication::FastDrawClashAction>(); }
    DESCRIBE(FastDrawCondition, (), LastActionCondition)
};

// The player has turned a card into mana.
class CardDiscardedCondition : public LastActionCondition {
    bool holds() const override { return last<SFL::Communication::UnitGraveyardClashAction>(); }
    DESCRIBE(CardDiscardedCondition, (), LastActionCondition)
};

// The newest entry is about a certain unit, lane and side.
class UnitActionCondition : public LastActionCondition {
protected:
    bool matches(const SFL::Communication::ClashAction& action, const SFL::Clashes::Card& card, int lane) const;

private:
    std::string _unitID;  // empty: any
    int _laneIndex = -1;  // negative: any
    bool _playerAction = true;
    DESCRIBE(UnitActionCondition, (_unitID, _laneIndex, _playerAction), LastActionCondition)
};

// A unit has died.
class UnitDiedCondition : public UnitActionCondition {
    void Activate() override;
    bool holds() const override;
    DESCRIBE(UnitDiedCondition, (), UnitActionCondition)
};

// Pulses when a card is played.
class UnitPlayedCondition : public UnitActionCondition {
    void Activate() override;
    bool holds() const override;
    DESCRIBE(UnitPlayedCondition, (), UnitActionCondition)
};

// Holds until the next frame after the deck editor has refused something.
class DeckRefusalCondition : public Condition {
public:
    void Construct(MessagingService& messages, AsyncProcessor& processor);

private:
    virtual engine::Subscription listen(MessagingService& messages, std::function<void()> onRefusal) const = 0;
    void Activate() override;
    engine::Routine holdForAFrame();

    MessagingService* _messages = nullptr;
    AsyncProcessor* _processor = nullptr;
    DESCRIBE(DeckRefusalCondition, (), Condition)
};

// One card too many of a kind.
class TryedDoublingUnitInLaneTriggeredCondition : public DeckRefusalCondition {
    engine::Subscription listen(MessagingService& messages, std::function<void()> onRefusal) const override;
    DESCRIBE(TryedDoublingUnitInLaneTriggeredCondition, (), DeckRefusalCondition)
};

// A card that is still locked.
class TryedDraggingLockedUnitCondition : public DeckRefusalCondition {
    engine::Subscription listen(MessagingService& messages, std::function<void()> onRefusal) const override;
    DESCRIBE(TryedDraggingLockedUnitCondition, (), DeckRefusalCondition)
};

// Emptying a slot that must hold a card.
class TryedRemovingManatoryCardTriggeredCondition : public DeckRefusalCondition {
    engine::Subscription listen(MessagingService& messages, std::function<void()> onRefusal) const override;
    DESCRIBE(TryedRemovingManatoryCardTriggeredCondition, (), DeckRefusalCondition)
};
