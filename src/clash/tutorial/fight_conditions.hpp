#pragma once
// Conditions about the running fight and the deck editor, for tutorials.
#include "battle/bridge/fight_observer.hpp"
#include "battle/units/unit_data.hpp"
#include "shell/conditions/condition.hpp"

class AsyncProcessor;
class MessagingService;

// Base of conditions about the fight. They read the GlobalFightObserver.
class FightCondition : public Condition {
public:
    void Construct(SFL::Communication::GlobalFightObserver& fight) { _fight = &fight; }

protected:
    virtual bool holds() const { return false; }
    void evaluate() { setFulfilled(holds()); }
    template <class... Sources> void evaluateOn(Sources&... sources) {
        (keepWhileActive(sources.Subscribe(this, [this] { evaluate(); })), ...);
    }
    void holdFromUntilFightIsLeft(engine::Event<>& moment);
    int cardsInHand() const;

    SFL::Communication::GlobalFightObserver* _fight = nullptr;

private:
    DESCRIBE(FightCondition, (), Condition)
};

// Holds while a fight's scene is open, or while none is.
class FightActiveCondition : public FightCondition {
    void Activate() override;
    bool holds() const override { return *_fight->IsInFight == _shallBeActive; }

    bool _shallBeActive = true;
    DESCRIBE(FightActiveCondition, (_shallBeActive), FightCondition)
};

// Holds from the start of the battle until the player leaves the fight. If it is activated while the fight's scene is
// open, it holds at once.
class FightStartedCondition : public FightCondition {
    void Activate() override;
    DESCRIBE(FightStartedCondition, (), FightCondition)
};

// Holds from a win until the player leaves the fight. Wins before its activation do not count.
class FightWonCondition : public FightCondition {
    void Activate() override;
    DESCRIBE(FightWonCondition, (), FightCondition)
};

// Base of conditions that compare a value of the fight with a threshold. If several comparisons are chosen, one of them
// is sufficient.
class FightComparisonCondition : public FightCondition {
protected:
    bool compare(float value, float border) const;

    bool _less = false;
    bool _equals = true;
    bool _larger = false;

private:
    DESCRIBE(FightComparisonCondition, (_less, _equals, _larger), FightCondition)
};

// Compares the mana that the player can spend.
class CurrentManaCondition : public FightComparisonCondition {
    void Activate() override;
    bool holds() const override { return compare(*_fight->AvailableMana, _manaBorder); }

    int _manaBorder = 1;
    DESCRIBE(CurrentManaCondition, (_manaBorder), FightComparisonCondition)
};

// Compares the number of cards in the player's hand.
class CardsAmountInHandCondition : public FightComparisonCondition {
    void Activate() override;
    bool holds() const override { return compare(cardsInHand(), _cardAmountBorder); }

    int _cardAmountBorder = 1;
    DESCRIBE(CardsAmountInHandCondition, (_cardAmountBorder), FightComparisonCondition)
};

// Compares the share of the fight's time that is left.
class FightTimeCondition : public FightComparisonCondition {
public:
    FightTimeCondition() { _equals = false; }

private:
    void Activate() override;
    bool holds() const override { return compare(*_fight->FightTimePercentile, _fightTimePercentage); }

    float _fightTimePercentage = 0.5f;
    DESCRIBE(FightTimeCondition, (_fightTimePercentage), FightComparisonCondition)
};

// Holds while the player's hand is full.
class CardHandFullCondition : public FightCondition {
public:
    void Construct(const ConfigService& config) { _config = &config; }

private:
    void Activate() override;
    bool holds() const override { return *_fight->IsInFight && cardsInHand() >= _config->ClashMaxCards(); }

    const ConfigService* _config = nullptr;
    DESCRIBE(CardHandFullCondition, (), FightCondition)
};

// Holds while the player's deck has a certain number of cards, or while it does not.
class CardAmountInDeckCondition : public FightCondition {
    void Activate() override;
    bool holds() const override { return (*_fight->CardsInDeck == _requiredCards) != _notThisAmount; }

    int _requiredCards = 0;
    bool _notThisAmount = false;
    DESCRIBE(CardAmountInDeckCondition, (_requiredCards, _notThisAmount), FightCondition)
};

// Holds while the player's deck is empty, if that has happened after the activation.
class NoCardsInDeckCondition : public FightCondition {
    void Activate() override;
    bool holds() const override { return *_fight->CardsInDeck == 0; }
    DESCRIBE(NoCardsInDeckCondition, (), FightCondition)
};

// Holds while the player can pay for a certain card in the hand, or for any card.
class UnitAffordableCondition : public FightCondition {
    void Activate() override;
    bool holds() const override;

    int _targetHandIndex = -1;                          // negative: any slot
    engine::AssetName<SFL::Clashes::UnitData> _unitID;  // empty: any unit
    DESCRIBE(UnitAffordableCondition, (_targetHandIndex, _unitID), FightCondition)
};

// Base of conditions about the newest entry in the fight's log. Entries before the activation do not count.
class LastActionCondition : public FightCondition {
protected:
    void Activate() override;
    template <class Action> const Action* last() const {
        return *_fight->IsInFight ? _fight->ClashActions.Last<Action>() : nullptr;
    }

private:
    DESCRIBE(LastActionCondition, (), FightCondition)
};

// Holds if the player could not play a card.
class UnitFaildToPlayCondition : public LastActionCondition {
    bool holds() const override;
    DESCRIBE(UnitFaildToPlayCondition, (), LastActionCondition)
};

// Holds if the player has bought a card from the deck.
class FastDrawCondition : public LastActionCondition {
    bool holds() const override { return last<SFL::Communication::FastDrawClashAction>(); }
    DESCRIBE(FastDrawCondition, (), LastActionCondition)
};

// Holds if the player has discarded a card for mana.
class CardDiscardedCondition : public LastActionCondition {
    bool holds() const override { return last<SFL::Communication::UnitGraveyardClashAction>(); }
    DESCRIBE(CardDiscardedCondition, (), LastActionCondition)
};

// Base of conditions about a certain unit, lane and side in the newest entry.
class UnitActionCondition : public LastActionCondition {
protected:
    bool matches(const SFL::Communication::ClashAction& action, const SFL::Clashes::Card& card, int lane) const;

private:
    engine::AssetName<SFL::Clashes::UnitData> _unitID;  // empty: any unit
    int _laneIndex = -1;                                // negative: any lane
    bool _playerAction = true;
    DESCRIBE(UnitActionCondition, (_unitID, _laneIndex, _playerAction), LastActionCondition)
};

// Holds if a unit has died, also if that was the last entry before the activation.
class UnitDiedCondition : public UnitActionCondition {
    void Activate() override;
    bool holds() const override;
    DESCRIBE(UnitDiedCondition, (), UnitActionCondition)
};

// Holds for a moment when a card is played.
class UnitPlayedCondition : public UnitActionCondition {
    void Activate() override;
    bool holds() const override;
    DESCRIBE(UnitPlayedCondition, (), UnitActionCondition)
};

// Base of conditions that hold for one frame after the deck editor has refused something.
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

// The player has tried to add a card of which the deck has too many.
class TryedDoublingUnitInLaneTriggeredCondition : public DeckRefusalCondition {
    engine::Subscription listen(MessagingService& messages, std::function<void()> onRefusal) const override;
    DESCRIBE(TryedDoublingUnitInLaneTriggeredCondition, (), DeckRefusalCondition)
};

// The player has tried to drag a locked card.
class TryedDraggingLockedUnitCondition : public DeckRefusalCondition {
    engine::Subscription listen(MessagingService& messages, std::function<void()> onRefusal) const override;
    DESCRIBE(TryedDraggingLockedUnitCondition, (), DeckRefusalCondition)
};

// The player has tried to empty a slot that must have a card.
class TryedRemovingManatoryCardTriggeredCondition : public DeckRefusalCondition {
    engine::Subscription listen(MessagingService& messages, std::function<void()> onRefusal) const override;
    DESCRIBE(TryedRemovingManatoryCardTriggeredCondition, (), DeckRefusalCondition)
};
