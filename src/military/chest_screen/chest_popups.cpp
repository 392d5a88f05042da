/*
 * Sells the rest of a chest's timer for keys or diamonds, and additional slots. When the timer
 * popup starts, it gives each button its price. A click goes through payWith, which closes the
 * popup, checks the timer again, takes the price and only then unlocks the chest. If the player
 * has too little, the shop opens with what the button says is needed.
 */
#include "chest_popups.hpp"

#include "economy/wallets.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/chests/fight_reward_database.hpp"
#include "shell/views/views.hpp"
#include "shop/diamond_costs_button.hpp"
#include "shop/inventory.hpp"

// The price text is written once here, while its colour is updated in each frame, as the player's
// balance can change while the popup is open.
void OpenChestNowButton::Init(double costs) {
    _costs = costs;
    _text->SetText(priceText());
    showAvailability();
}

void OpenChestNowKeyButton::Construct(InventoryService& inventory, DailyUseService& uses) {
    _inventory = &inventory;
    _uses = &uses;
}

bool OpenChestNowKeyButton::IsAvailable() const {
    return _costs <= *_inventory->GetDataOf(InventoryItemType::Key).Amount;
}

bool OpenChestNowKeyButton::Pay() {
    if (!IsAvailable() || !_inventory->RequestItems(InventoryItemType::Key, int(_costs))) return false;
    // Reached only after the keys were taken, so a failed payment does not use up a daily use.
    _uses->CountUse(UsageType::Key);
    return true;
}

ShopNeed OpenChestNowKeyButton::Need() const {
    // The function captures the inventory and the price, not the button, so it does not depend on
    // the button once the popup has closed. It counts anew at each call: with a price of 5 and 2
    // keys it returns 3.
    return {"shop.need.keys",
            [keys = _inventory, price = _costs] { return price - *keys->GetDataOf(InventoryItemType::Key).Amount; }};
}

std::string OpenChestNowKeyButton::priceText() const { return Format("{0}  <sprite={1}>", _costs, spriteCode); }

bool OpenChestNowDiamondButton::IsAvailable() const { return _costs < _diamonds->CurrentHardCurrency(); }

bool OpenChestNowDiamondButton::Pay() { return IsAvailable() && _diamonds->RequestHardCurrency(_costs); }

// The smallest whole number above the price, to match the strict comparison in IsAvailable: a
// price of 10 needs 11 diamonds.
ShopNeed OpenChestNowDiamondButton::Need() const { return DiamondNeed(*_diamonds, std::floor(_costs) + 1); }

std::string OpenChestNowDiamondButton::priceText() const {
    return Format("{0} <sprite={1}>", std::nearbyint(_costs), spriteCode);
}

void OpenChestNowPopup::Construct(const ConstructionData& data, SFL::Inventory::IClashInventoryService& inventory,
                                  const NavigationService& navigation) {
    _chest = data.Chest;
    _inventory = &inventory;
    _navigation = &navigation;
    _title->Show(data.Look.NameId);
    _picture->Sprite = data.Look.Image;
}

void OpenChestNowPopup::OnStart() {
    const double keys = _inventory->KeysToUnlockChest(*_chest);
    const int diamonds = _inventory->QuickUnlockingCosts(*_chest);
    _openChestNowKeyButton->Init(keys);
    _openChestNowDiamondButton->Init(diamonds);
    _openChestNowText->SetParameters(keys, diamonds);
}

void OpenChestNowPopup::OnFrame(float) {
    if (isTimerRunning()) _timeLeft->Show(*_chest);
    else StartOutAnimation();
}

// The service asks for no keys when the time is over, even if the chest is still marked as UNLOCKING.
bool OpenChestNowPopup::isTimerRunning() const { return _inventory->KeysToUnlockChest(*_chest) > 0; }

// The order matters. A closed popup takes no second payment, and a timer that has just ended costs
// nothing. Both cases return NotNeeded, for which the click handlers do nothing more.
OpenChestNowPopup::Payment OpenChestNowPopup::payWith(OpenChestNowButton& button) {
    if (IsClosed()) return Payment::NotNeeded;
    StartOutAnimation();
    if (!isTimerRunning()) return Payment::NotNeeded;
    if (!button.Pay()) return Payment::Insufficient;
    _inventory->QuickUnlockChest(*_chest);
    return Payment::Paid;
}

void OpenChestNowPopup::OnKeyButtonClick() {
    const Payment payment = payWith(*_openChestNowKeyButton);
    if (payment == Payment::Paid) OnKeyPayment();
    if (payment != Payment::Insufficient) return;
    _navigation->OpenShopWithPowerUpsTab(_openChestNowKeyButton->Need());
    OnKeyPaymentInsufficient();
}

void OpenChestNowPopup::OnDiamondButtonClick() {
    const Payment payment = payWith(*_openChestNowDiamondButton);
    if (payment == Payment::Paid) OnDiamondPayment();
    if (payment != Payment::Insufficient) return;
    _navigation->OpenShopWithDiamondTab(_openChestNowDiamondButton->Need());
    OnDiamondPaymentInsufficient();
}

void UnlockSlotNowPopup::Construct(const ConstructionData& data) {
    _submitAction = data.SubmitAction;
    OnCancel.Add(data.CancelAction);
    _costsText->SetText(std::to_string(data.Costs));
}

void UnlockSlotNowPopup::Submit() {
    // Keeps a repeated tap from running the action, and so taking the diamonds, again.
    if (IsClosed()) return;
    StartOutAnimation();
    _submitAction();
}
