/*
 * Shows one chest of the inventory as a tile and turns a tap into the step that the chest's state
 * allows. SetChest fills the tile and subscribes to the state; each change then passes the chest
 * to the parts, which update their own nodes and texts. A tap starts the timer of a locked chest,
 * offers to end a running timer, or opens an unlocked chest. Until SetChest has supplied a chest,
 * taps do nothing.
 */
#include "chest_tile.hpp"

#include "backend/time_sync_service.hpp"
#include "chest_opening.hpp"
#include "chest_popups.hpp"
#include "economy/timed_bonus.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/chests/fight_reward_database.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/views/common_popups.hpp"
#include "shop/membership.hpp"

namespace SFL::Inventory {

using enum InventoryItem::State;

void InventoryItemButton::Show(const InventoryItem& chest) {
    _locked->SetActive(chest.Is(NEW) || chest.Is(LOCKED));
    // Grey tells the player that no further chest can start its timer now. This is worked out only
    // when the part is shown, not in each frame.
    engine::CanvasGroup::In(*_locked).IsGrey = _inventory->NumberOfChestsThatCanBeUnlockedNow() <= 0;
    _unlocking->SetActive(chest.Is(UNLOCKING));
    _unlocked->SetActive(chest.Is(UNLOCKED));
}

void InventoryItemLockView::Show(const InventoryItem& chest) {
    for (const engine::Ref<engine::Node>& node : _locked) node->SetActive(!chest.Is(UNLOCKED));
    _unlocked->SetActive(chest.Is(UNLOCKED));
}

void InventoryItemTextView::Construct(const IClashInventoryService& inventory, const TimeSyncService& clock,
                                      const ProductionBonusService& bonus) {
    _bonus = &bonus;
    _inventory = &inventory;
    _clock = &clock;
}

// Rounds minutes up, so that the text does not show 0 while time is left.
void InventoryItemTextView::Show(const InventoryItem& chest) {
    if (chest.Is(UNLOCKED)) return;
    const bool isRunning = chest.Is(UNLOCKING);
    // A running timer counts down to its timestamp: 61 seconds give 2 minutes. A chest that has
    // not been started shows its full duration instead.
    const long minutes = isRunning ? std::lround(std::ceil(_clock->SecondsUntil(chest.UnlockTimestamp()) / 60))
                                   : std::lround(_inventory->GetOpenDurationInMinutes(chest));
    // Only a chest that is not started yet gets the other wording for an active bonus.
    const bool isShortened = !isRunning && _bonus->IsBonusActive();
    const std::string text = isShortened ? "chest.time.sooner" : "chest.time";
    // Passes hours and minutes: 135 minutes become 2 and 15. Below 60 the text for minutes alone
    // is used. Since the rounding comes first, 3,541 seconds count as 60 minutes and show as 1 and
    // 0.
    _text->Show({minutes < 60 ? text + ".minutes" : text}, minutes / 60, minutes % 60);
    _label->Fill = isRunning ? _unlockingColor : _lockedColor;
}

void InventoryOpenChestNowText::Show(const InventoryItem& chest) {
    // In other states the text and its colour stay as they were.
    if (!chest.Is(UNLOCKING)) return;
    _text->SetText(std::to_string(_inventory->QuickUnlockingCosts(chest)));
    _text->Fill = _inventory->CanQuickUnlock(chest) ? _textColorAffordable : _textColorNotAffordable;
}

void InventoryItemView::Construct(IClashInventoryService& inventory, const Clashes::FightRewardDatabase& looks,
                                  BlockableService& blockables, PopupHandler& popups, CommonPopups& advisor,
                                  const VIPService& vip) {
    _inventory = &inventory;
    _looks = &looks;
    _blockables = &blockables;
    _popups = &popups;
    _advisor = &advisor;
    _vip = &vip;
}

void InventoryItemView::SetChest(const Chest& chest) {
    if (chest == _chest) return;
    // The old chest is let go before the lookup. If that throws, the view holds no chest and
    // ignores taps, instead of mixing one chest with the look of another.
    _stateChanges.End();
    _chest = nullptr;
    _look = _looks->Find(chest->ChestId());
    if (!_look) throw std::runtime_error("a chest in the inventory has no id");

    _chest = chest;
    _background->Tint = _look->BackgroundColor;
    _closedImage->Sprite = _look->Image;
    _unlockedImage->Sprite = _look->ImageUnlocked;
    _name->Show(_look->NameId);
    _nameLabel->Fill = _look->NameColor;
    _stateChanges = chest->LockedState().Subscribe({this, &InventoryItemView::onStateChanged});
    showParts();
}

void InventoryItemView::markAsSeen() {
    // The assignment changes the observed state, so it also leads to onStateChanged and redraws
    // the parts.
    if (_chest && _chest->Is(NEW)) _chest->LockedState() = LOCKED;
}

void InventoryItemView::showParts() {
    if (!_chest) return;
    for (const engine::Ref<InventoryItemPart>& part : _parts) part->Show(*_chest);
}

void InventoryItemView::onStateChanged() {
    // The parts are updated before the events are raised, so listeners find the tile in its new
    // state.
    showParts();
    if (_chest->Is(UNLOCKING)) OnTimerStarted();
    if (_chest->Is(UNLOCKED)) OnUnlocked();
}

void InventoryItemView::Tap() {
    if (!_chest) return;
    // Turns NEW into LOCKED first, so that the same tap can go on to start the timer.
    markAsSeen();
    if (_chest->Is(LOCKED)) startTimer();
    else if (_chest->Is(UNLOCKING)) offerToOpenNow();
    else open();
}

void InventoryItemView::startTimer() {
    if (_blockables->IsBlockableIDBlocked(GlobalBlockableID::UnlockChest)) return;
    // The advice below is reached only if the chest cannot be started now.
    if (_inventory->CanStartUnlockChest(*_chest)) return _inventory->StartUnlockChest(*_chest);
    // The advice is dropped, not queued, while another popup is busy.
    if (_popups->IsBusy()) return;
    _advisor->ShowAdvice(_vip->CanRaiseUses(UsageType::ChestOpen) ? Advice::IncreaseVIPLevelForMoreChestOpenings
                                                                  : Advice::WaitForChestOpenings);
}

void InventoryItemView::offerToOpenNow() {
    // While an offer is held in _currentPopup, another tap does not create a second one.
    if (_currentPopup || _blockables->IsBlockableIDBlocked(GlobalBlockableID::BuyUnlockChest)) return;
    _currentPopup = &_popups->Create(_openNowPopup, OpenChestNowPopup::ConstructionData{_chest, *_look});
    _currentPopup->StartInAnimation();
}

void InventoryItemView::open() {
    if (_blockables->IsBlockableIDBlocked(GlobalBlockableID::OpenChest)) return;

    // A copy, because this view gets the next chest as soon as the current one has left the inventory.
    const Chest chest = _chest;
    // Refers to the look itself, not to the member _look, which SetChest points at the next
    // chest's look.
    const Clashes::FightRewardData& look = *_look;
    // The rewards are granted here, before anything is shown. An empty result means that there is
    // nothing to show, so no popup is opened.
    const std::vector<ChestOpeningReward> rewards = _inventory->RollItemsAndAddReward(chest);
    if (rewards.empty()) return;
    const float seconds = _inventory->GetOpeningTime(*chest, rewards);

    // The popup goes through the queue. Popups that the rewards cause wait until it is closed.
    ChestOpeningControl& show = _popups->Show(_chestOpening);
    // Init comes before the popup appears, as it sets the images, the name and the rewards.
    show.Init(rewards, look, seconds);
    show.StartInAnimation();
}

}
