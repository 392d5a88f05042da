#pragma once
// The tab of the military screen that shows the player's chests.
#include "chest_tile.hpp"
#include "toolkit/layout/screen_positions.hpp"

class HardCurrencyService;
class NavigationService;
class UnlockSlotNowPopup;

namespace SFL::Inventory {

// A slot of the inventory. It is empty, or has a chest, or must be bought first.
struct InventoryItemSlot {
    enum class State { LOCKED, UNLOCKED };

    int Id = 0;  // index of the slot
    Chest InventoryItem;
    State SlotState = State::UNLOCKED;
};

// The view of one slot.
class InventoryItemSlotView : public engine::Component {
public:
    void SetSlot(const InventoryItemSlot& slot);
    const InventoryItemSlot& Slot() const { return _slot; }

    engine::Event<> OnBought;  // raised by InventoryView, for animations and sounds

private:
    engine::Ref<engine::Node> _unlocked, _locked;
    engine::Ref<InventoryItemView> _chestView;
    InventoryItemSlot _slot;
    DESCRIBE(InventoryItemSlotView, (_unlocked, _locked, _chestView, OnBought))
};

// Publishes the screen position of a slot, as "ChestSlot0", "ChestSlot1" and so on.
class InventorySlotPositionSetter : public ScreenPositionSetter {
public:
    std::string Key() const override { return KeyOf(ScreenPositionKey::ChestSlot) + std::to_string(_id); }

private:
    void OnStart() override { _id = _slot->Slot().Id; }

    engine::Ref<InventoryItemSlotView> _slot;
    int _id = -1;
    DESCRIBE(InventorySlotPositionSetter, (_slot), ScreenPositionSetter)
};

// Shows the price of the next slot. A tap asks whether to buy it, or opens the shop if the player has too few diamonds.
class InventorySlotLockedView : public engine::Component {
public:
    void Construct(IClashInventoryService& inventory, const HardCurrencyService& diamonds,
                   const NavigationService& navigation, PopupHandler& popups);
    void ButtonClick();

private:
    void OnEnabled() override;
    void showPrice();

    engine::Ref<engine::Label> _costsText;
    engine::Colour _textColorAffordable{1}, _textColorNotAffordable{1, 0, 0, 1};
    engine::Template<UnlockSlotNowPopup> _popup;
    IClashInventoryService* _inventory = nullptr;
    const HardCurrencyService* _diamonds = nullptr;
    const NavigationService* _navigation = nullptr;
    PopupHandler* _popups = nullptr;
    engine::Subscription _diamondChanges, _slotChanges;
    DESCRIBE(InventorySlotLockedView, (_costsText, _textColorAffordable, _textColorNotAffordable, _popup, ButtonClick))
};

// Shows one view for each slot of the inventory, and another one for the next slot that can be bought.
class InventoryView : public engine::Component {
public:
    void Construct(IClashInventoryService& inventory) { _inventory = &inventory; }

private:
    void OnStart() override;
    void showSlots();
    void onSlotBought();

    engine::Template<InventoryItemSlotView> _slotPrefab;
    engine::Ref<engine::Node> _slotParent;
    IClashInventoryService* _inventory = nullptr;
    std::vector<engine::Ref<InventoryItemSlotView>> _slots;
    DESCRIBE(InventoryView, (_slotPrefab, _slotParent))
};

}
