/*
 * Takes a chest from its arrival to its removal: it gets a slot or floats, its timer starts if the
 * VIP uses allow one more, and once it is UNLOCKED its contents are rolled and granted. The
 * service and the checker share ClashInventoryData and do not call each other; when either changes
 * a chest's state, the subscriptions made in watchChests raise OnChestsChanged. Prices are worked
 * out from the configuration at each call and are not stored. A timer that has run out ends only
 * in the checker's Tick.
 */
#include "chest_inventory.hpp"

#include "backend/time_sync_service.hpp"
#include "chest_rewards.hpp"
#include "economy/wallets.hpp"
#include "foundation/config/chest_sections.hpp"
#include "foundation/config/section.hpp"
#include "shop/membership.hpp"

namespace SFL::Inventory {

using enum InventoryItem::State;

// Rounds down, and returns at least 0. A price that is infinite, too large or not a number becomes the largest int,
// which nobody can pay.
static int wholePrice(double price) {
    // The comparison comes before the cast, because casting a double outside the range of int is
    // undefined. 12.9 gives 12, -3 gives 0, and not-a-number fails the comparison and gives max.
    constexpr int max = std::numeric_limits<int>::max();
    return price < max ? int(std::max(price, 0.0)) : max;
}

ClashInventoryService::ClashInventoryService(ClashInventoryData& data, ChestRewardService& contents,
                                             const ConfigService& config, const TimeSyncService& clock,
                                             KingdomData& kingdom, HardCurrencyService& diamonds,
                                             const ProductionBonusService& adBonus, const VIPService& vip)
    : _data(data),
      _contents(contents),
      _config(config),
      _clock(clock),
      _diamonds(diamonds),
      _adBonus(adBonus),
      _vip(vip) {
    // Saved times are corrected before the subscriptions exist, so the corrections raise none of
    // this service's events.
    limitTimes();
    _slotChanges = data.NumberOfUnlockedSlots().Subscribe({this, &ClashInventoryService::onSlotsChanged});
    _diamondChanges = kingdom.HardCurrencyStock.Subscribe([this] { OnSlotAffordableChanged(); });
    _listChanges = data.InventoryItems().Watch({this, &ClashInventoryService::watchChests});
}

const ClashInventoryConfig& ClashInventoryService::config() const { return Section<ClashInventoryConfig>(_config); }

const std::vector<Chest>& ClashInventoryService::chests() const { return _data.InventoryItems(); }

void ClashInventoryService::limitTimes() {
    for (const Chest& chest : chests()) {
        const auto longest = engine::TimeSpan::FromMinutes(OfKind(config()._chestUnlockTime, chest->ChestId()));
        engine::DateTime end = chest->UnlockTimestamp();
        // If the clock had to limit the end, the timer starts again from now with the full time of
        // its kind, without the bonus.
        if (chest->Is(UNLOCKING) && _clock.Limit(end, longest)) chest->StartTimer(_clock.UtcNow(), longest);
    }
    engine::DateTime floatingSince = _data.StartFloatingTime();
    if (_clock.Limit(floatingSince)) _data.SetFloatingItem(_data.FloatingItem(), floatingSince);
}

void ClashInventoryService::watchChests() {
    const auto notify = [this] { OnChestsChanged(); };
    // Without this, a chest that stays in the list would notify twice after the next change of the
    // list.
    _stateChanges.clear();
    for (const Chest& chest : chests()) _stateChanges.push_back(chest->LockedState().Subscribe(notify));
    notify();
}

void ClashInventoryService::AddChest(const std::string& chestId) {
    if (chestId.empty()) return;
    const Chest chest = std::make_shared<InventoryItem>(chestId);
    if (!CanAddChest()) {
        _data.SetFloatingItem(chest, _clock.UtcNow());
        OnNewFloatingItem();
        return;
    }
    _data.InventoryItems().Change([&](std::vector<Chest>& all) { all.push_back(chest); });
    OnNewInventoryItem();
}

Chest ClashInventoryService::PeekFloatingItem() {
    const engine::TimeSpan waited = _clock.UtcNow() - _data.StartFloatingTime();
    // The time limit is checked when someone asks, so this call can change the saved data.
    if (waited > engine::TimeSpan::FromMinutes(config()._floatingMinutes)) StopFloatingItem();
    return _data.FloatingItem();
}

void ClashInventoryService::StopFloatingItem() { _data.SetFloatingItem(nullptr, _clock.UtcNow()); }

int ClashInventoryService::GetNumberOfUseableSlots() const {
    return config()._numberFreeSlots + *_data.NumberOfUnlockedSlots();
}

// 5 chests in 3 slots give -2. Buying two slots only brings this to 0, so CanAddChest needs a
// third.
int ClashInventoryService::GetNumberOfOpenSlots() const { return GetNumberOfUseableSlots() - int(chests().size()); }

int ClashInventoryService::InventorySlotCosts() const {
    // The formula gets the number of the purchase: 1 for the first slot, 3 after two have been
    // bought.
    return wholePrice(config()._slotUnlockValue.Evaluate(*_data.NumberOfUnlockedSlots() + 1));
}

bool ClashInventoryService::CanUnlockSlot() const { return _diamonds.CanPay(InventorySlotCosts()); }

void ClashInventoryService::UnlockSlot() {
    if (!_diamonds.RequestHardCurrency(InventorySlotCosts())) return;
    // This change runs onSlotsChanged, which may move the floating chest into the new slot.
    _data.NumberOfUnlockedSlots() += 1;
}

void ClashInventoryService::onSlotsChanged() {
    // Listeners learn of the slot first, so InventoryView has a usable view for it before the
    // floating chest enters the list.
    OnUseableSlotNumberChanged();
    const Chest floating = PeekFloatingItem();
    if (!floating || !CanAddChest()) return;
    AddChest(floating->ChestId());
    StopFloatingItem();
}

float ClashInventoryService::GetOpenDurationInMinutes(const InventoryItem& chest) const {
    // The bonus counts at the start of a timer. StartUnlockChest stores the end, so a bonus that
    // begins or stops later does not move it.
    const float factor = _adBonus.IsBonusActive() ? config()._openingTimeModifierAdBonus : 1;
    return factor * float(OfKind(config()._chestUnlockTime, chest.ChestId()));
}

int ClashInventoryService::NumberOfChestsThatCanBeUnlockedNow() const {
    const auto running = std::ranges::count_if(chests(), [](const Chest& chest) { return chest->Is(UNLOCKING); });
    // Two uses and one running timer leave 1. The result is negative if the uses drop below the
    // number of running timers.
    return _vip.GetUses(UsageType::ChestOpen) - int(running);
}

bool ClashInventoryService::CanStartUnlockChest(const InventoryItem& chest) const {
    return chest.Is(LOCKED) && NumberOfChestsThatCanBeUnlockedNow() > 0;
}

void ClashInventoryService::StartUnlockChest(InventoryItem& chest) {
    if (!CanStartUnlockChest(chest)) return;
    chest.StartTimer(_clock.UtcNow(), engine::TimeSpan::FromMinutes(GetOpenDurationInMinutes(chest)));
}

double ClashInventoryService::minutesLeft(const InventoryItem& chest) const {
    return _clock.SecondsUntil(chest.UnlockTimestamp()) / 60;
}

int ClashInventoryService::QuickUnlockingCosts(const InventoryItem& chest) const {
    return wholePrice(config()._chestUnlockValue.Evaluate(minutesLeft(chest)));
}

double ClashInventoryService::KeysToUnlockChest(const InventoryItem& chest) const {
    // Rounds up, so a part of a key costs a whole one: at 30 minutes per key, 61 minutes take 3
    // keys.
    return chest.Is(UNLOCKING) ? std::ceil(minutesLeft(chest) / config()._openingTimeInMinToKey) : 0;
}

bool ClashInventoryService::CanQuickUnlock(const InventoryItem& chest) const {
    return chest.Is(UNLOCKING) && QuickUnlockingCosts(chest) < std::trunc(_diamonds.CurrentHardCurrency());
}

void ClashInventoryService::QuickUnlockChest(InventoryItem& chest) { chest.LockedState() = UNLOCKED; }

bool ClashInventoryService::CanOpen(const InventoryItem& chest) const { return chest.Is(UNLOCKED); }

std::vector<ChestOpeningReward> ClashInventoryService::RollItemsAndAddReward(Chest chest) {
    // A removed chest keeps the state UNLOCKED, so the list is searched as well; a second call
    // with the same chest gives nothing.
    if (std::ranges::count(chests(), chest) == 0 || !CanOpen(*chest)) return {};
    // The chest is still in the list here, so it is not lost if the roll throws.
    const std::vector<ChestOpeningReward> rewards = _contents.Roll(*chest);
    OpenChest(chest);
    _contents.Grant(rewards);
    return rewards;
}

float ClashInventoryService::GetOpeningTime(const InventoryItem& chest,
                                            const std::vector<ChestOpeningReward>& rewards) const {
    return _contents.GetOpeningTime(chest, rewards);
}

void ClashInventoryService::OpenChest(Chest chest) {
    if (!chest || !CanOpen(*chest)) return;
    _data.InventoryItems().Change([&](std::vector<Chest>& all) { std::erase(all, chest); });
}

void ClashInventoryChecker::Tick(float) {
    Chest earliest;
    for (const Chest& chest : *_data.InventoryItems()) {
        if (!chest->Is(UNLOCKING)) continue;
        if (!earliest || chest->UnlockTimestamp() < earliest->UnlockTimestamp()) earliest = chest;
    }
    // The state changes after the loop, because its observers might change the list. With ends at
    // 10:00 and 10:01 and the clock at 10:05, this call ends the first timer and the next call the
    // second.
    if (earliest && earliest->UnlockTimestamp() <= _clock.UtcNow()) earliest->LockedState() = UNLOCKED;
}

}
