#include "fight_conditions.hpp"

#include "foundation/async_processor.hpp"
#include "foundation/messaging_service.hpp"

using SFL::Clashes::Card;
using SFL::Communication::ClashAction;
using SFL::Communication::UnitDiedClashAction;
using SFL::Communication::UnitPlayedClashAction;

static bool isOfKind(const Card& card, const std::string& unitID) {
    return unitID.empty() || SFL::Clashes::IdOf(card) == unitID;
}

void FightCondition::holdFromUntilFightIsLeft(engine::Event<>& moment) {
    keepWhileActive(moment.Subscribe(this, [this] { setFulfilled(true); }));
    keepWhileActive(_fight->IsInFight.Subscribe(this, [this] {
        if (!*_fight->IsInFight) setFulfilled(false);
    }));
}

int FightCondition::cardsInHand() const {
    return int(std::ranges::count_if(*_fight->CardHand, [](const Card& card) { return card != nullptr; }));
}

void FightActiveCondition::Activate() {
    evaluate();
    evaluateOn(_fight->IsInFight);
}

void FightStartedCondition::Activate() {
    setFulfilled(*_fight->IsInFight);
    holdFromUntilFightIsLeft(_fight->OnFightStarted);
}

void FightWonCondition::Activate() {
    setFulfilled(false);
    holdFromUntilFightIsLeft(_fight->OnFightWon);
}

bool FightComparisonCondition::compare(float value, float border) const {
    if (!*_fight->IsInFight) return false;
    return (_less && value < border) || (_equals && value == border) || (_larger && value > border);
}

void CurrentManaCondition::Activate() {
    evaluate();
    evaluateOn(_fight->IsInFight, _fight->AvailableMana);
}

// The first cards are reported before IsInFight is set, and the empty hand before it is cleared. So both are watched.
void CardsAmountInHandCondition::Activate() {
    evaluate();
    evaluateOn(_fight->IsInFight, _fight->CardHand);
}

void CardHandFullCondition::Activate() {
    evaluate();
    evaluateOn(_fight->IsInFight, _fight->CardHand);
}

void FightTimeCondition::Activate() {
    evaluate();
    evaluateOn(_fight->IsInFight, _fight->FightTimePercentile);
}

void CardAmountInDeckCondition::Activate() {
    evaluate();
    evaluateOn(_fight->CardsInDeck);
}

void NoCardsInDeckCondition::Activate() {
    setFulfilled(false);
    evaluateOn(_fight->CardsInDeck);
}

void UnitAffordableCondition::Activate() {
    evaluate();
    evaluateOn(_fight->IsInFight, _fight->AvailableMana, _fight->CardHand);
}

bool UnitAffordableCondition::holds() const {
    if (!*_fight->IsInFight) return false;
    const SFL::Clashes::Cards& hand = *_fight->CardHand;
    for (int slot = 0; slot < std::ssize(hand); ++slot) {
        const Card& card = hand[slot];
        if (!card || !isOfKind(card, _unitID.Name)) continue;
        if (_targetHandIndex >= 0 && slot != _targetHandIndex) continue;
        if (card->UnitCreationData.Manacost <= *_fight->AvailableMana) return true;
    }
    return false;
}

void LastActionCondition::Activate() {
    setFulfilled(false);
    keepWhileActive(_fight->ClashActions.OnAdded.Subscribe(this, [this](const ClashAction&) { evaluate(); }));
}

bool UnitFaildToPlayCondition::holds() const {
    const auto* played = last<UnitPlayedClashAction>();
    return played && !played->Successful;
}

bool UnitActionCondition::matches(const ClashAction& action, const Card& card, int lane) const {
    return action.IsPlayerAction == _playerAction && isOfKind(card, _unitID.Name) &&
           (_laneIndex < 0 || lane == _laneIndex);
}

void UnitDiedCondition::Activate() {
    LastActionCondition::Activate();
    evaluate();
}

bool UnitDiedCondition::holds() const {
    const auto* died = last<UnitDiedClashAction>();
    return died && matches(*died, died->DestroyedUnit, died->LaneNumber);
}

void UnitPlayedCondition::Activate() {
    setFulfilled(false);
    keepWhileActive(_fight->ClashActions.OnAdded.Subscribe(this, [this](const ClashAction&) {
        if (holds()) pulse();
    }));
}

bool UnitPlayedCondition::holds() const {
    const auto* played = last<UnitPlayedClashAction>();
    return played && played->Successful && matches(*played, played->UnitPlayed, played->LaneNumber);
}

void DeckRefusalCondition::Construct(MessagingService& messages, AsyncProcessor& processor) {
    _messages = &messages;
    _processor = &processor;
}

void DeckRefusalCondition::Activate() {
    setFulfilled(false);
    keepWhileActive(listen(*_messages, [this] { _processor->Start(holdForAFrame()); }));
}

engine::Routine DeckRefusalCondition::holdForAFrame() {
    setFulfilled(true);
    co_await engine::NextFrame();
    setFulfilled(false);
}

engine::Subscription TryedDoublingUnitInLaneTriggeredCondition::listen(MessagingService& messages,
                                                                       std::function<void()> onRefusal) const {
    return messages.Subscribe(GeneralEvents::ToManyCardsOfUnitType,
                              [onRefusal](DeckCardContext, DeckType) { onRefusal(); });
}

engine::Subscription TryedDraggingLockedUnitCondition::listen(MessagingService& messages,
                                                              std::function<void()> onRefusal) const {
    return messages.Subscribe(GeneralEvents::CardNotUnlockedYet, [onRefusal](bool) { onRefusal(); });
}

engine::Subscription TryedRemovingManatoryCardTriggeredCondition::listen(MessagingService& messages,
                                                                         std::function<void()> onRefusal) const {
    return messages.Subscribe(GeneralEvents::CannotRemoveMandatoryCard, [onRefusal] { onRefusal(); });
}
