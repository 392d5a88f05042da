/*
 * Derives the state of a slot from its card and shows it. The number of claimed slots is compared
 * with the slot's index on every change of the card, and the result drives the nodes, the greying
 * and the reward that other components may see. A hidden reward stays empty until the slot is
 * collected.
 */
#include "daily_slots.hpp"

void DailyBonusRewardEntry::Construct(const ConstructionData& data, DailyBonusClaimService& claims) {
    _data = data;
    _claims = &claims;
}

void DailyBonusRewardEntry::OnCreated() {
    Keep(Card().ClaimedSlots.Subscribe({this, &DailyBonusRewardEntry::show}));
    Keep(Card().DailyBonusClaimable.Watch({this, &DailyBonusRewardEntry::show}));
}

void DailyBonusRewardEntry::show() {
    const bool isNext = Card().ClaimedSlots == _data.Slot;
    // With 2 claimed slots, slots 0 and 1 are collected, slot 2 is next and slot 3 is later. Both
    // setters must run before the lines below, which read Claimed() and Claimable().
    SetClaimed(*Card().ClaimedSlots > _data.Slot);
    SetClaimable(isNext && Card().DailyBonusClaimable);
    _whileNext->SetActive(isNext);
    _whileClaimable->SetActive(Claimable());
    _whileClaimed->SetActive(Claimed());
    _whileHidden->SetActive(isHidden());
    _contents->IsGrey = Claimed();
    _contents->Alpha = Claimed() ? 0.55f : 1;
}

bool DailyBonusRewardEntry::isHidden() const {
    const DailyBonusSlotType type = Card().Slots.at(_data.Slot).Type;
    return !Claimed() && (type == DailyBonusSlotType::SmallHidden || type == DailyBonusSlotType::MediumHidden);
}

RewardConfig DailyBonusRewardEntry::VisibleReward() const {
    return isHidden() ? RewardConfig() : _claims->RewardOf(Card(), _data.Slot);
}

bool DailyBonusRewardEntry::Buy() {
    // Only the next slot can be bought. For another slot the test stops before the service is
    // asked, so nothing is paid.
    if (Card().ClaimedSlots != _data.Slot || !_claims->Buy(*_data.Card)) return false;
    OnClaim();
    return true;
}

void DailyBonusRewardsDisplay::OnStart() {
    Keep(_entry->OnClaimedChange.Subscribe({this, &RewardsDisplay::updateRewardDisplays}));
    RewardsDisplay::OnStart();
}

const engine::Template<RewardDisplay>& DailyBonusRewardsDisplay::getRewardDisplayPrefabFor(RewardType kind) const {
    if (kind == RewardType::Gold && _entry->Claimed()) return _collectedMoneyPrefab;
    return RewardsDisplay::getRewardDisplayPrefabFor(kind);
}

engine::Routine ShowOnDailyBonusRewardUnreachable::follow() {
    while (true) {
        const bool isReachable = _cards->IsReachable(_entry->Card(), _entry->Index());
        for (const auto& mark : _marks) mark->SetActive(!isReachable);
        co_await engine::Seconds(0.5);
    }
}
