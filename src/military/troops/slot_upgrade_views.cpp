/*
 * Sells slot upgrades and shows their progress. A button opens UnlockDeckSlotNowPopup for one slot
 * or for the next group; the popup buys through SlotUpgradeService, and sends a player who has too
 * little to the shop. The views derived from SlotUpgradeView subscribe to the slot data and draw
 * themselves anew after a change, so the popup need not know them.
 */
#include "slot_upgrade_views.hpp"

#include "economy/wallets.hpp"
#include "military/screen/card_view.hpp"
#include "military/services/battle_experience.hpp"
#include "military/services/military_service.hpp"
#include "shell/views/views.hpp"
#include "shop/diamond_costs_button.hpp"

namespace SFL::MilitaryView {

// Opens the shop if the player has too little to pay. Returns false if the shop is not needed.
static bool openShopFor(SlotPurchase purchase, const SlotPriceDisplay& price, const NavigationService& navigation) {
    // The need comes from the price display, so it must already show the price of the purchase
    // that was tried. Other results, such as Bought or NothingLeft, return false and are left to
    // the caller.
    if (purchase == SlotPurchase::NotEnoughExperience) navigation.OpenShopWithPowerUpsTab(price.ExperienceNeed());
    else if (purchase == SlotPurchase::NotEnoughDiamonds) navigation.OpenShopWithDiamondTab(price.DiamondNeed());
    else return false;
    return true;
}

void SlotPriceDisplay::Show(double diamonds, double experience) {
    // Kept unrounded for the comparison in OnFrame() and for ExperienceNeed(); only the text is
    // rounded, 2.5 to 2 and 3.5 to 4.
    _experiencePrice = experience;
    _diamonds->Show(std::nearbyint(diamonds));
    _experienceText->SetText(ToText(std::nearbyint(experience)));
    // Single slots are sold for diamonds alone and pass 0 here, which hides the label together
    // with its parent.
    _experienceText->Owner().Parent()->SetActive(experience > 0);
}

ShopNeed SlotPriceDisplay::DiamondNeed() const { return _diamonds->Need(); }

// The leading :: picks the free function; without it the name would mean this method, which takes
// no arguments.
ShopNeed SlotPriceDisplay::ExperienceNeed() const { return ::ExperienceNeed(*_experience, _experiencePrice); }

// Compares in each frame, so a balance that changes while the price is visible takes effect
// without a subscription.
void SlotPriceDisplay::OnFrame(float) {
    const bool isCovered = Covers(_experience->GetBattleExperience(), _experiencePrice);
    _experienceText->Tint = isCovered ? engine::Colour(1) : _notAffordableColor;
    const bool isGrey = !isCovered || !_diamonds->IsAffordable();
    _button->IsGrey = isGrey;
    engine::CanvasGroup::In(*Owner().Parent()).IsGrey = isGrey;
}

void UnlockDeckSlotNowPopup::Construct(const ConstructionData& data, SlotUpgradeService& slots,
                                       const MilitaryService& military, const NavigationService& navigation) {
    _data = data;
    _slots = &slots;
    _military = &military;
    _navigation = &navigation;
}

void UnlockDeckSlotNowPopup::OnStart() {
    // A single slot takes precedence over the group size. If no group is left, the popup gets
    // neither cards nor a price.
    if (_data.SingleSlot) {
        addCard(*_data.SingleSlot);
        _price->Show(_slots->SingleCosts(*_data.SingleSlot).value_or(0), 0);
    } else if (const std::optional<SlotGroupOffer> offer = _slots->NextGroup(_data.GroupSize)) {
        for (const int slotIndex : offer->Slots) addCard(slotIndex);
        _price->Show(offer->Diamonds, offer->Experience);
    }
}

void UnlockDeckSlotNowPopup::addCard(int slotIndex) {
    const MilitaryDeckData::Row& row = _military->GetOffenseDeck().MandatoryCards;
    // The row can be shorter than the deck: with 5 cards, slot 5 gets a view with an empty id
    // instead of a read past the end.
    _card.Create(*_cards).InitCard(slotIndex < std::ssize(row) ? row[slotIndex] : "");
}

void UnlockDeckSlotNowPopup::Submit() {
    // Keeps another tap from buying again once the popup is closed.
    if (IsClosed()) return;
    const SlotPurchase purchase =
        _data.SingleSlot ? _slots->BuySingle(*_data.SingleSlot) : _slots->BuyGroup(_data.GroupSize);
    // The popup stays open behind the shop, so the player can submit again after buying there.
    if (openShopFor(purchase, *_price, *_navigation)) return;
    if (purchase == SlotPurchase::Bought) OnBought();
    // Also reached when nothing was bought and no shop opened, for instance with NothingLeft; then
    // OnBought is not raised.
    StartOutAnimation();
}

void SlotUpgradeView::Construct(MilitaryCollectionData& collection, SlotUpgradeService& slots) {
    _collection = &collection;
    _slots = &slots;
}

// Calls draw() once for the first picture and again for each change. Buying a group can change
// several levels and so cause several calls; therefore draw() must derive everything from the
// current data.
void SlotUpgradeView::OnStart() {
    const engine::Callback<> onChange{this, &SlotUpgradeView::draw};
    Keep(_collection->UnitSlotsData.UpgradedAmount().Subscribe(onChange));
    for (const UnitSlotData& slot : _collection->UnitSlotsData.UnitSlotDatas) Keep(slot.Level().Subscribe(onChange));
    draw();
}

void UpgradeNextSlotsButton::Construct(PopupHandler& popups, const NavigationService& navigation) {
    _popups = &popups;
    _navigation = &navigation;
}

void UpgradeNextSlotsButton::draw() {
    const std::optional<SlotGroupOffer> offer = _slots->NextGroup(_groupSize);
    _offer->SetActive(offer.has_value());
    _nothingLeft->SetActive(!offer);
    if (!offer) return;
    _caption->Show({offer->Slots.size() == 1 ? "troops.slots.next.one" : "troops.slots.next"}, offer->Slots.size());
    _price->Show(offer->Diamonds, offer->Experience);
}

void UpgradeNextSlotsButton::Offer() {
    const SlotPurchase purchase = _slots->CheckGroup(_groupSize);
    // Shortages are settled before the popup is created, so it opens only for a group that can be
    // paid for at this moment.
    if (openShopFor(purchase, *_price, *_navigation) || purchase == SlotPurchase::NothingLeft) return;
    _popups->Create(_popup, UnlockDeckSlotNowPopup::ConstructionData{.GroupSize = _groupSize}).StartInAnimation();
}

void UpgradeSlotButton::draw() {
    // Initialized() has to come first, as the index is needed for the costs. What counts is
    // whether there is a price at all, not how high it is.
    _buttonPanel->SetActive(_slot->Initialized() && _slots->SingleCosts(_slot->SlotIndex()));
}

void UpgradeSlotButton::Offer() {
    const int slotIndex = _slot->SlotIndex();
    _popups->Create(_popup, UnlockDeckSlotNowPopup::ConstructionData{.SingleSlot = slotIndex}).StartInAnimation();
}

void UnitSlotBackgroundView::draw() {
    const std::optional<SlotGroupOffer> offer = _slots->NextGroup();
    // Relies on groups being sold in ascending order: if group 2 is on offer, 0 and 1 are
    // upgraded, 2 and later ones are not. Without an offer all are.
    const auto isUpgraded = [&](long group) { return !offer || group < offer->Group; };
    for (long group = 0; group < std::ssize(_toUpgradePlaceholders); ++group)
        _toUpgradePlaceholders[group]->SetActive(!isUpgraded(group));
    for (long group = 0; group < std::ssize(_upgradedPlaceholders); ++group)
        _upgradedPlaceholders[group]->SetActive(isUpgraded(group));
    _image->Sprite = offer ? _notAllUpgraded : _allUpgraded;
}

void UnitSlotUpgradedBadge::draw() {
    // An uninitialized slot hides the badge, and its data is not read. An empty list of slots
    // would show the badge.
    _badge->SetActive(std::ranges::all_of(_cardSlots, [](const engine::Ref<CardSlot>& slot) {
        return slot->Initialized() && *slot->SlotData().Level() > 0;
    }));
}

}
