/*
 * Fills the chest tab and sells the next slot. A change of the chest list or of the number of
 * slots leads to showSlots, which passes the slot data to the views; each view then picks its look
 * and hands a chest on to its tile. A tap on the locked view leads to a popup or to the shop, and
 * a purchase comes back as an event from the inventory.
 */
#include "inventory_view.hpp"

#include "chest_popups.hpp"
#include "military/chests/chest_inventory.hpp"
#include "shell/views/views.hpp"
#include "shop/diamond_costs_button.hpp"

namespace SFL::Inventory {

void InventoryItemSlotView::SetSlot(const InventoryItemSlot& slot) {
    _slot = slot;
    const bool isLocked = slot.SlotState == InventoryItemSlot::State::LOCKED;
    _locked->SetActive(isLocked);
    _unlocked->SetActive(!isLocked && !slot.InventoryItem);
    _chestView->Owner().SetActive(slot.InventoryItem != nullptr);
    if (slot.InventoryItem) _chestView->SetChest(slot.InventoryItem);
}

void InventorySlotLockedView::Construct(IClashInventoryService& inventory, const HardCurrencyService& diamonds,
                                        const NavigationService& navigation, PopupHandler& popups) {
    _inventory = &inventory;
    _diamonds = &diamonds;
    _navigation = &navigation;
    _popups = &popups;
}

void InventorySlotLockedView::OnEnabled() {
    _diamondChanges = _inventory->OnSlotAffordableChanged.Subscribe({this, &InventorySlotLockedView::showPrice});
    _slotChanges = _inventory->OnUseableSlotNumberChanged.Subscribe({this, &InventorySlotLockedView::showPrice});
    // The events report only later changes, so the present price has to be shown here.
    showPrice();
}

void InventorySlotLockedView::showPrice() {
    _costsText->SetText(std::to_string(_inventory->InventorySlotCosts()));
    _costsText->Fill = _inventory->CanUnlockSlot() ? _textColorAffordable : _textColorNotAffordable;
}

void InventorySlotLockedView::ButtonClick() {
    if (!_inventory->CanUnlockSlot()) {
        _navigation->OpenShopWithDiamondTab(DiamondNeed(*_diamonds, _inventory->InventorySlotCosts()));
        return;
    }
    // UnlockSlot asks for the payment itself, so no slot is added if the diamonds are gone by the
    // time the player agrees.
    UnlockSlotNowPopup::ConstructionData offer{.SubmitAction = {_inventory, &IClashInventoryService::UnlockSlot},
                                               .Costs = _inventory->InventorySlotCosts()};
    _popups->Create(_popup, std::move(offer)).StartInAnimation();
}

void InventoryView::OnStart() {
    Keep(_inventory->Data().InventoryItems().Watch({this, &InventoryView::showSlots}));
    Keep(_inventory->OnUseableSlotNumberChanged.Subscribe({this, &InventoryView::onSlotBought}));
}

void InventoryView::showSlots() {
    using enum InventoryItemSlot::State;
    // With 3 usable slots there are 4 views: 0 to 2 are empty or have a chest, and 3 is the locked
    // one. Existing views are reused.
    const int usable = _inventory->GetNumberOfUseableSlots();
    while (std::ssize(_slots) <= usable) _slots.push_back(&_slotPrefab.Create(*_slotParent));

    // If one chest cannot be shown, the others must still appear.
    for (int index = 0; index < usable; ++index) {
        const InventoryItemSlot slot{index, _inventory->Data().ChestInSlot(index), UNLOCKED};
        engine::Guard(typeid(*this), [&] { _slots[index]->SetSlot(slot); });
    }
    _slots[usable]->SetSlot({usable, nullptr, LOCKED});
}

void InventoryView::onSlotBought() {
    // Must be read before showSlots appends a view: when 3 slots become 4, the last view is still
    // number 3, which turns from locked to usable.
    const engine::Ref<InventoryItemSlotView> bought = _slots.back();
    showSlots();
    bought->OnBought();
}

}
