#include "daily_cards.hpp"

#include "backend/time_sync_service.hpp"
#include "shell/texts/wording.hpp"

void DailyBonusCardView::Construct(const ConstructionData& data, const DailyBonusClaimService& claims,
                                   const TimeSyncService& clock) {
    _data = data;
    _claims = &claims;
    _clock = &clock;
    _buyButton->Deal = [this] { return buyNext(); };
}

bool DailyBonusCardView::buyNext() {
    if (!nextSlot() || !nextSlot()->Buy()) return false;
    _buyButton->uiButton->AppearAnew();  // it now sells another reward
    return true;
}

std::vector<engine::Ref<RewardEntry>> DailyBonusCardView::Entries() const {
    std::vector<engine::Ref<RewardEntry>> entries;
    for (const auto& slot : _slots) entries.push_back(slot.Get());
    return entries;
}

void DailyBonusCardView::OnStart() {
    _nameText->Show({_data.IsMonthly ? "daily.monthly" : "daily.bought"});
    _buyButton->SetCosts(_claims->Costs());
    for (int slot = 0; slot < std::ssize(Card()->Slots); ++slot) {
        const auto& prefab = _slotPrefabs.at(Card()->Slots[slot].Type);
        _slots.push_back(&prefab.Create(*_entriesHook, DailyBonusRewardEntry::ConstructionData{Card(), slot}));
        _grid->AddElement(*_slots.back()->Owner().Get<UIGridElement>());
    }
    OnFrame(0);  // a screen that a tap opens is drawn before its first OnFrame
}

void DailyBonusCardView::OnFrame(float) {
    const DailyBonusCardData& card = *Card();
    _claimer->SetEntry(nextSlot());
    _claimer->Owner().SetActive(card.DailyBonusClaimable);

    for (engine::Node* part : {&_buyButton->Owner(), &_soldReward->Owner()}) part->SetActive(_claims->IsForSale(card));
    if (std::exchange(_soldSlot, nextSlot()) != nextSlot()) _soldReward->updateRewardDisplays();
    _countdown->SetActive(!card.DailyBonusClaimable && !card.IsComplete() && card.NextRewardOn < card.ExpiresOn);
    _timeText->SetText(CountdownText(_clock->SecondsUntil(card.NextRewardOn)));

    _whileComplete->SetActive(card.IsComplete());
    showDaysLeft();
}

// A free card with no rewards left shows when the next card comes. A bought one is removed at the end of the day.
void DailyBonusCardView::showDaysLeft() {
    const double days = std::ceil(engine::TimeSpan::FromSeconds(_clock->SecondsUntil(Card()->ExpiresOn)).TotalDays());
    if (!Card()->IsComplete()) _daysText->Show(Counted(_data.IsMonthly ? "daily.freeDays" : "daily.days", days), days);
    else if (_data.IsMonthly) _daysText->Show(Counted("daily.nextCard", days), days);
    else _daysText->Show({"daily.usedUp"});
}

RewardConfig DailyBonusCardView::NextReward() const {
    return nextSlot() ? nextSlot()->VisibleReward() : RewardConfig();
}

DailyBonusRewardEntry* DailyBonusCardView::nextSlot() const {
    const std::size_t next = *Card()->ClaimedSlots;
    return next < _slots.size() ? _slots[next].Get() : nullptr;
}

void DailyBonusCardsScreen::Construct(DailyBonusService& cards, DailyBonusDataRepository& repository) {
    _cards = &cards;
    _data = &repository.Data();
}

void DailyBonusCardsScreen::OnStart() {
    Keep(_cards->OnCardsChanged.Subscribe({this, &DailyBonusCardsScreen::show}));
    show();
}

void DailyBonusCardsScreen::show() {
    const std::vector<DailyBonusCard> cards = _cards->Cards();
    for (const auto& view : _views)
        if (std::ranges::count(cards, view->Card()) == 0) view->Owner().Destroy();
    std::erase_if(_views, [](const auto& view) { return !view; });

    for (const DailyBonusCard& card : cards) {
        const auto view = std::ranges::find_if(_views, [&](const auto& each) { return each->Card() == card; });
        DailyBonusCardView::ConstructionData data{card, card == _data->MonthlyDailyBonusCard};
        if (view == _views.end()) _views.push_back(&_cardPrefab.Create(*_list, std::move(data)));
        else (*view)->Owner().SetParent(*_list);  // keeps the order of the cards in the list
    }
}

void DailyBonusNotification::Construct(DailyBonusService& cards) {
    _cards = &cards;
    Keep(cards.OnCardsChanged.Subscribe({this, &DailyBonusNotification::watchCards}));
    watchCards();
}

void DailyBonusNotification::watchCards() {
    _claimables.clear();
    for (const DailyBonusCard& card : _cards->Cards())
        _claimables.push_back(card->DailyBonusClaimable.Subscribe({this, &MenuNotification::update}));
    update();
}

int DailyBonusNotification::count() {
    return std::ranges::count_if(_cards->Cards(),
                                 [&](const DailyBonusCard& card) { return _cards->IsClaimable(*card); });
}
