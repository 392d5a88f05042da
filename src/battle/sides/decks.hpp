#pragma once
#include <deque>

#include "battle/units/unit_data.hpp"

namespace engine {
class RandomGenerator;
}

namespace SFL {

// A range between two values, in any order. It includes the lower value and excludes the higher one.
template <class T> class Range {
public:
    Range(T a, T b) : _smallerOrEqual(std::min(a, b)), _bigger(std::max(a, b)) {}
    bool IsInRange(T value) const { return _smallerOrEqual <= value && value < _bigger; }

private:
    T _smallerOrEqual;
    T _bigger;
};

}

namespace SFL::Clashes {

// The deck from which a side draws cards. If an action is not possible, it is logged and changes nothing.
class CardDeckModel {
public:
    virtual ~CardDeckModel() = default;

    // Access to the cards without notifications, except in a RiggedCardDeck.
    virtual int CardsInDeckAmount() const = 0;
    virtual Card Peek() const = 0;
    virtual Card DrawCard() = 0;
    virtual void PutCardInDeck(const Card& card) = 0;

    // Access to the cards that notifies the listeners.
    virtual Card Draw();
    virtual void PutBackInDeck(const Card& card);

    bool CanDraw() const { return CardsInDeckAmount() > 0; }

    engine::Event<> OnNoCardsInDeck;
    engine::Event<int> CardsInDeckAmountChanged;

protected:
    void announceAmount() const { CardsInDeckAmountChanged(CardsInDeckAmount()); }
};

// A deck made of single cards. It only takes back cards that it has dealt.
class CardPile : public CardDeckModel {
public:
    explicit CardPile(const Cards& cards) : _cardsInDeck(cards.begin(), cards.end()) {}

    int CardsInDeckAmount() const override { return int(_cardsInDeck.size()); }
    Card Peek() const override { return _cardsInDeck.empty() ? nullptr : _cardsInDeck.front(); }
    const std::deque<Card>& CardsInDeck() const { return _cardsInDeck; }

protected:
    bool skipMissingCards();  // false if no card is left
    Card deal();
    bool expectDealt(const Card& card) const;
    void putLast(const Card& card);

    std::deque<Card> _cardsInDeck;

private:
    Cards _cardsPlayed;
};

// The usual deck. It is shuffled at the start and whenever a card comes back, except for its last card, which stays
// last.
class OrderedCardDeckModel : public CardPile {
public:
    OrderedCardDeckModel(const Cards& cards, engine::RandomGenerator& random);

    Card DrawCard() override;
    void PutCardInDeck(const Card& card) override;

private:
    void shuffle();

    engine::RandomGenerator& _random;
};

// The deck of a scripted fight. It deals the cards in the given order. A limited one takes no cards back.
class RiggedCardDeck : public CardPile {
public:
    RiggedCardDeck(const Cards& cards, bool isLimited) : CardPile(cards), _cardsLimited(isLimited) {}

    Card DrawCard() override;
    void PutCardInDeck(const Card& card) override;
    Card Draw() override;
    void PutBackInDeck(const Card& card) override { PutCardInDeck(card); }

private:
    bool _cardsLimited;
};

// A deck that never runs out. It draws each kind of card as often as its share of the given cards.
class RandomCardDeckModel : public CardDeckModel {
public:
    RandomCardDeckModel(const Cards& cards, engine::RandomGenerator& random);

    int CardsInDeckAmount() const override { return int(_cardTable.size()); }
    Card Peek() const override;  // every call draws a new random card
    Card DrawCard() override { return Peek(); }
    void PutCardInDeck(const Card& card) override;

private:
    std::vector<std::pair<Range<float>, Card>> _cardTable;
    engine::RandomGenerator& _random;
};

}
