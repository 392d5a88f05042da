/*
 * Implements the decks from which a side draws. The pile decks deal from the front of _cardsInDeck
 * and note dealt cards in _cardsPlayed, so that no others can come back; the random deck rolls
 * against a table that never shrinks. In the base class, Draw and PutBackInDeck wrap DrawCard and
 * PutCardInDeck and add the events. RiggedCardDeck turns this round and sends its events from the
 * inner methods as well.
 */
#include "decks.hpp"

#include "engine/core/random.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

Card CardDeckModel::Draw() {
    const Card card = DrawCard();
    if (!card) {
        engine::LogError("Drew null card");
        return nullptr;
    }
    // Raised by the draw that takes the last card, not by the next one that fails. A filled
    // RandomCardDeckModel never gets here, because its amount is the size of its table.
    if (!CanDraw()) OnNoCardsInDeck();
    announceAmount();
    return card;
}

void CardDeckModel::PutBackInDeck(const Card& card) {
    PutCardInDeck(card);
    announceAmount();
}

bool CardPile::skipMissingCards() {
    while (!_cardsInDeck.empty() && !_cardsInDeck.front()) {
        engine::LogError("There is null in card deck. Drawing next card.");
        // A null entry is dropped for good and not noted as dealt.
        _cardsInDeck.pop_front();
    }
    if (_cardsInDeck.empty()) engine::LogError("There is no unit left in deck");
    return !_cardsInDeck.empty();
}

Card CardPile::deal() {
    // Needs a card in the deck, since front of an empty deque is undefined. Callers check with
    // skipMissingCards or CanDraw.
    _cardsPlayed.push_back(_cardsInDeck.front());
    _cardsInDeck.pop_front();
    return _cardsPlayed.back();
}

bool CardPile::expectDealt(const Card& card) const {
    const bool isDealt = card && std::ranges::count(_cardsPlayed, card) > 0;
    if (!isDealt) engine::LogError("This unit is not part of this deck or null!");
    return isDealt;
}

void CardPile::putLast(const Card& card) {
    _cardsInDeck.push_back(card);
    // Relies on expectDealt before it, because erasing the end iterator is undefined. One entry
    // goes for one card returned.
    _cardsPlayed.erase(std::ranges::find(_cardsPlayed, card));
}

OrderedCardDeckModel::OrderedCardDeckModel(const Cards& cards, engine::RandomGenerator& random)
    : CardPile(cards), _random(random) {
    shuffle();
}

Card OrderedCardDeckModel::DrawCard() { return skipMissingCards() ? deal() : nullptr; }

void OrderedCardDeckModel::PutCardInDeck(const Card& card) {
    if (!expectDealt(card)) return;
    // Must come before the shuffle: the returned card is then the last one, which shuffle leaves
    // in place, so the others are dealt first.
    putLast(card);
    shuffle();
}

void OrderedCardDeckModel::shuffle() {
    // With 6 cards this is 5: place 0 swaps with one of places 0 to 4, place 1 with one of 1 to 4,
    // and place 5 is left alone. With an empty deck it is -1, and the loop doesn't run.
    const int shuffled = CardsInDeckAmount() - 1;
    for (int place = 0; place < shuffled; ++place)
        std::swap(_cardsInDeck[place], _cardsInDeck[place + _random.Below(shuffled - place)]);
}

Card RiggedCardDeck::Draw() {
    if (!CanDraw()) return nullptr;
    const Card card = deal();
    announceAmount();
    return card;
}

Card RiggedCardDeck::DrawCard() {
    if (!skipMissingCards()) return nullptr;
    // Calls this class's Draw, which takes the card itself. The Draw of the base class would call
    // DrawCard again without end.
    const Card card = Draw();
    if (!CanDraw()) OnNoCardsInDeck();
    return card;
}

void RiggedCardDeck::PutCardInDeck(const Card& card) {
    if (!expectDealt(card)) return;
    if (_cardsLimited) {
        engine::LogInfo("Deck size is limited not allowed to put cards back!");
        return;
    }
    putLast(card);
    announceAmount();
}

RandomCardDeckModel::RandomCardDeckModel(const Cards& cards, engine::RandomGenerator& random) : _random(random) {
    float start = 0;
    for (const Card& card : cards) {
        const std::string id = IdOf(card);
        if (*std::ranges::find(cards, id, IdOf) != card) continue;  // one entry stands for all cards of a kind
        // Four separate cards of the kinds A, A, B and C give A the range from 0 to 0.5, B from
        // 0.5 to 0.75 and C from 0.75 to 1.
        const float end = start + float(std::ranges::count(cards, id, IdOf)) / float(cards.size());
        _cardTable.emplace_back(Range(start, end), card);
        start = end;
    }
}

Card RandomCardDeckModel::Peek() const {
    const float roll = _random.Next();
    for (const auto& [range, card] : _cardTable)
        if (range.IsInRange(roll)) return card;
    return nullptr;
}

void RandomCardDeckModel::PutCardInDeck(const Card&) { engine::LogInfo("Card put back in deck"); }

}
