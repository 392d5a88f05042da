/*
 * Moves cards between a side's deck and the slots of its hand, and lets the side buy extra draws
 * with mana. Cards arrive when the draw timer finishes or through a fast draw, and fill the first
 * empty slot. A played card waits in _playedUnits until the log reports the death of its unit,
 * while a removed or drained card is offered to the deck at once. ReorderCards moves the cards
 * together and announces the hand. For a fast draw, DrawCardService checks hand, mana and deck
 * before it takes the mana.
 */
#include "hand.hpp"

#include "battle/bridge/clash_actions.hpp"
#include "engine/core/random.hpp"
#include "foundation/config/unit_creation_data.hpp"
#include "mana.hpp"

namespace SFL::Clashes {

void CardSlotViewModel::AddCard(Card card) {
    _lastCardGotDrained = false;
    // A filled slot keeps its card and the new one is dropped, so callers have to pick an empty
    // slot.
    if (IsFilled()) engine::LogError("Trying to add card to non empty slot (" + IdOf(_card) + ").");
    else _card = std::move(card);
}

void CardSlotViewModel::DestroyCard() {
    _lastCardGotDrained = true;
    // Raised before the card is removed, so listeners can still read it from the slot.
    OnBeingDestroyed();
    RemoveCard();
}

CardHandViewModel::CardHandViewModel(std::unique_ptr<CardDeckModel> deck, Countdown& drawTimer,
                                     Communication::ClashActionLog& log, const ConfigService& config,
                                     engine::RandomGenerator& random)
    : _deck(std::move(deck)),
      _random(random),
      _drawing(drawTimer.TimerFinished.Subscribe({this, &CardHandViewModel::DrawCard})),
      _deaths(log.OnAdded.Subscribe({this, &CardHandViewModel::takeBackCardOfDeadUnit})) {
    for (int index = 0; index < config.ClashMaxCards(); ++index)
        _slots.emplace_back(index).GetCard().addObserver([this] { announceChange(); });
    // Has to follow the loop above, because DrawCard puts the cards into these slots.
    for (int drawn = 0; drawn < config.ClashStartCards(); ++drawn) DrawCard();
}

Card CardHandViewModel::GetCard(int position) const {
    if (position >= 0 && position < MaxCardsNumber()) return _slots[position].GetCard();
    engine::LogError("Trying to draw a card from outside the hand (" + std::to_string(position) + ")");
    return nullptr;
}

Cards CardHandViewModel::GetCards() const {
    Cards cards = GetCollection();
    // Positions no longer match the slots afterwards: a hand of A, empty, B gives A, B here, but
    // A, null, B in GetCollection.
    std::erase(cards, nullptr);
    return cards;
}

Cards CardHandViewModel::GetCollection() const {
    Cards cards;
    cards.reserve(_slots.size());
    for (const CardSlotViewModel& slot : _slots) cards.push_back(slot.GetCard());
    return cards;
}

int CardHandViewModel::CurrentCardsNumber() const {
    return int(std::ranges::count_if(_slots, &CardSlotViewModel::IsFilled));
}

Card CardHandViewModel::DrawCard() {
    const Card card = CanDraw() ? _deck->Peek() : nullptr;
    if (!card) return nullptr;
    // The result of find is used unchecked, so this relies on CanDraw being false while the hand
    // is full.
    std::ranges::find(_slots, false, &CardSlotViewModel::IsFilled)->AddCard(card);
    ReorderCards();
    // The card in the hand is the one from Peek; this call takes it off the deck and notifies the
    // listeners. A RandomCardDeckModel rolls again here, and that second card is ignored.
    _deck->Draw();
    return card;
}

void CardHandViewModel::Play(int position) { Play(GetCard(position)); }

void CardHandViewModel::Play(const Card& card) {
    CardSlotViewModel* slot = slotOf(card);
    if (!slot) {
        engine::LogError("Couldn't play card " + IdOf(card) + " from cardHand");
        return;
    }
    // The log holds the deaths of both sides. This list is how takeBackCardOfDeadUnit recognises
    // the cards that came from this hand.
    _playedUnits.push_back(card);
    slot->RemoveCard();
    ReorderCards();
}

Card CardHandViewModel::RemoveCardFromHand(int position) {
    engine::LogInfo("CardHandViewModel | RemoveCardFromHand | pos: " + std::to_string(position));
    const Card card = GetCard(position);
    if (card) RemoveCardFromHand(card);
    else engine::LogError("Trying to remove a card from an empty slot (" + std::to_string(position) + ")");
    return card;
}

void CardHandViewModel::RemoveCardFromHand(const Card& card) {
    CardSlotViewModel* slot = slotOf(card);
    if (!slot) {
        engine::LogError("Couldn't remove card " + IdOf(card) + " from cardHand");
        return;
    }
    // Done while the card is still in its slot, because the argument may refer to that slot.
    _deck->PutCardInDeck(card);
    slot->RemoveCard();
    ReorderCards();
}

void CardHandViewModel::DrainCard(int amount) {
    for (int drained = 0; drained < amount && !Empty(); ++drained) {
        // Listed anew in every round, since DestroyCard has just taken a card away. Draining 3
        // from a hand of 2 stops after 2, so Pick never gets an empty list.
        const Cards cards = GetCards();
        DestroyCard(_random.Pick(cards));
    }
}

void CardHandViewModel::DestroyCard(const Card& card) {
    const Card drained = card;  // a copy, because the argument may refer to a slot that ReorderCards changes
    // Closes the gap of an earlier DestroyCard, since this method leaves its own gap open. When
    // two cards are drained, the second round closes the gap of the first.
    ReorderCards();
    CardSlotViewModel* slot = slotOf(drained);
    if (!slot) return;
    _deck->PutBackInDeck(drained);
    slot->DestroyCard();
}

// Closes one gap. More than one gap never occurs in a fight.
void CardHandViewModel::ReorderCards() {
    // For A, empty, B, C the gap starts at slot 1. B moves there and leaves slot 2 as the gap,
    // then C moves to slot 2, and slot 3 ends up empty.
    CardSlotViewModel* gap = nullptr;
    for (CardSlotViewModel& slot : _slots) {
        if (slot.IsFilled() && gap) {
            const Card card = slot.GetCard();
            slot.RemoveCard();
            // Fills the old gap and makes the slot that was just emptied the new one, in a single
            // step.
            std::exchange(gap, &slot)->AddCard(card);
        } else if (!slot.IsFilled() && !gap) {
            gap = &slot;
        }
    }
    announceChange();
}

CardSlotViewModel* CardHandViewModel::slotOf(const Card& card) {
    for (CardSlotViewModel& slot : _slots)
        if (card && slot.GetCard() == card) return &slot;
    return nullptr;
}

void CardHandViewModel::takeBackCardOfDeadUnit(const Communication::ClashAction& action) {
    const auto* death = dynamic_cast<const Communication::UnitDiedClashAction*>(&action);
    if (!death) return;
    const auto played = std::ranges::find(_playedUnits, death->DestroyedUnit);
    // The unit belonged to the other side or wasn't played from this hand.
    if (played == _playedUnits.end()) return;
    // Removes a single entry, so a card that was played twice can come back twice.
    _playedUnits.erase(played);
    _deck->PutCardInDeck(death->DestroyedUnit);
}

DrawCardService::DrawCardService(const ConfigService& config)
    : _minCost(config.ClashMinCardDrawManacost()), _maxCost(config.ClashMaxCardDrawManacost()) {}

bool DrawCardService::CanDrawCard(const ManaPoolViewModel& pool, const CardHandViewModel& hand,
                                  int fastDrawnAmount) const {
    return hand.CanDraw() && pool.GetCurrentMana() >= CalculateManaCosts(fastDrawnAmount);
}

Card DrawCardService::DrawCard(ManaPoolViewModel& pool, CardHandViewModel& hand, int fastDrawnAmount) const {
    // Peek is asked before the mana is taken, so a deck that has no card to give costs nothing.
    if (!CanDrawCard(pool, hand, fastDrawnAmount) || !hand.Deck().Peek()) return nullptr;
    pool.DepleteManaCrystals(CalculateManaCosts(fastDrawnAmount));
    return hand.DrawCard();
}

Card FastCardDraw::DrawCard() {
    const Card card = _service.DrawCard(_pool, _hand, _fastDrawAmount);
    if (!card) {
        engine::LogError("Failed to fast draw card");
        return nullptr;
    }
    // Raised before the counter goes up, so that listeners get the price of this draw and not of
    // the next one.
    OnFastDraw({CurrentManaCosts(), card});
    _fastDrawAmount += 1;
    return card;
}

}
