#pragma once
#include "decks.hpp"
#include "foundation/observable.hpp"

namespace SFL::Communication {
struct ClashAction;
class ClashActionLog;
}

namespace SFL::Clashes {

class Countdown;
class ManaPoolViewModel;

// One place in a hand.
class CardSlotViewModel {
public:
    explicit CardSlotViewModel(int index) : Index(index) {}

    const Observable<Card>& GetCard() const { return _card; }
    bool IsFilled() const { return *_card != nullptr; }
    bool LastCardGotDrained() const { return _lastCardGotDrained; }
    std::string GlobalBlockableID() const { return "CardHandSlot" + std::to_string(Index + 1); }

    void AddCard(Card card);
    void RemoveCard() { _card = nullptr; }
    void DestroyCard();

    const int Index;
    engine::Event<> OnBeingDestroyed;  // the card is still in the slot

private:
    Observable<Card> _card;
    bool _lastCardGotDrained = false;
};

// The cards that a side holds, without a gap from the first slot on. It draws a card whenever its timer expires. A
// played card returns to the deck when its unit has died. If an action is not possible, it is logged and changes
// nothing.
class CardHandViewModel {
public:
    CardHandViewModel(std::unique_ptr<CardDeckModel> deck, Countdown& drawTimer, Communication::ClashActionLog& log,
                      const ConfigService& config, engine::RandomGenerator& random);
    CardHandViewModel(const CardHandViewModel&) = delete;

    CardDeckModel& Deck() const { return *_deck; }
    std::deque<CardSlotViewModel>& CardSlots() { return _slots; }
    const std::deque<CardSlotViewModel>& CardSlots() const { return _slots; }
    Card GetCard(int position) const;
    Cards GetCards() const;       // only of the filled slots
    Cards GetCollection() const;  // the cards of all slots; null for an empty slot
    int MaxCardsNumber() const { return int(_slots.size()); }
    int CurrentCardsNumber() const;
    bool Full() const { return CurrentCardsNumber() == MaxCardsNumber(); }
    bool Empty() const { return CurrentCardsNumber() == 0; }
    bool CanDraw() const { return !Full() && _deck->CanDraw(); }

    Card DrawCard();  // null if no card can be drawn
    void Play(int position);
    void Play(const Card& card);
    Card RemoveCardFromHand(int position);  // puts the card back into the deck
    void RemoveCardFromHand(const Card& card);
    void DrainCard(int amount);
    // Puts the card back into the deck; its slot stays empty until the next ReorderCards.
    void DestroyCard(const Card& card);
    void ReorderCards();

    engine::Event<> HandChanged;

private:
    CardSlotViewModel* slotOf(const Card& card);
    void takeBackCardOfDeadUnit(const Communication::ClashAction& action);
    void announceChange() const { HandChanged(); }

    std::unique_ptr<CardDeckModel> _deck;
    engine::RandomGenerator& _random;
    std::deque<CardSlotViewModel> _slots;
    Cards _playedUnits;
    engine::Subscription _drawing;
    engine::Subscription _deaths;
};

// Sells cards from the deck for mana. Each purchase raises the price of the next.
class DrawCardService {
public:
    explicit DrawCardService(const ConfigService& config);

    int CalculateManaCosts(int fastDrawnAmount) const { return std::min(fastDrawnAmount + _minCost, _maxCost); }
    bool CanDrawCard(const ManaPoolViewModel& pool, const CardHandViewModel& hand, int fastDrawnAmount) const;
    // Returns the card that was bought. If that was not possible, it returns null, and nothing is paid.
    Card DrawCard(ManaPoolViewModel& pool, CardHandViewModel& hand, int fastDrawnAmount) const;

private:
    int _minCost;
    int _maxCost;
};

struct FastCardDrawEventArgs {
    int Manacosts;
    Card Unit;
};

// Counts the cards that one side has bought in a fight, on which the price of the next depends.
class FastCardDraw {
public:
    FastCardDraw(ManaPoolViewModel& pool, CardHandViewModel& hand, const ConfigService& config)
        : _pool(pool), _hand(hand), _service(config) {}

    const Observable<int>& FastDrawAmount() const { return _fastDrawAmount; }
    int CurrentManaCosts() const { return _service.CalculateManaCosts(_fastDrawAmount); }
    bool CanDraw() const { return _service.CanDrawCard(_pool, _hand, _fastDrawAmount); }
    Card DrawCard();  // null and an error in the log if it was not possible

    engine::Event<FastCardDrawEventArgs> OnFastDraw;

private:
    ManaPoolViewModel& _pool;
    CardHandViewModel& _hand;
    DrawCardService _service;
    Observable<int> _fastDrawAmount;
};

}
