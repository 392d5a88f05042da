#pragma once
// Views that sell upgrades of the deck's slots, and that show which slots are upgraded.
#include "card_slots.hpp"
#include "engine/ui/image.hpp"
#include "military/services/slot_upgrades.hpp"
#include "shell/views/popups.hpp"

class DiamondPrice;
class IBattleExperienceService;
class NavigationService;
struct ShopNeed;

namespace SFL::MilitaryView {

// Shows the price of a slot upgrade, rounded (halves to the even number). What the player has too little of is red, and
// the button is grey; a tap on it then leads to the shop.
class SlotPriceDisplay : public engine::Component {
public:
    void Construct(const IBattleExperienceService& experience) { _experience = &experience; }
    void Show(double diamonds, double experience);
    ShopNeed DiamondNeed() const;
    ShopNeed ExperienceNeed() const;

private:
    void OnFrame(float) override;

    engine::Ref<DiamondPrice> _diamonds;
    engine::Ref<engine::Label> _experienceText;
    engine::Ref<engine::Image> _button;
    engine::Colour _notAffordableColor{1, 0, 0, 1};
    const IBattleExperienceService* _experience = nullptr;
    double _experiencePrice = 0;
    DESCRIBE(SlotPriceDisplay, (_diamonds, _experienceText, _button, _notAffordableColor))
};

// Shows the cards that would gain a level, and sells the upgrade of their slots. If the player cannot pay, it opens the
// shop.
class UnlockDeckSlotNowPopup : public PopupViewModel {
public:
    struct ConstructionData {
        std::optional<int> SingleSlot = {};  // empty: the next group of slots
        int GroupSize = SlotUpgradeService::DefaultGroupSize;
    };
    void Construct(const ConstructionData& data, SlotUpgradeService& slots, const MilitaryService& military,
                   const NavigationService& navigation);
    void Submit();

    engine::Event<> OnBought;

private:
    void OnStart() override;
    void addCard(int slotIndex);

    engine::Ref<engine::Node> _cards;
    engine::Template<MilitaryCardView> _card;
    engine::Ref<SlotPriceDisplay> _price;
    ConstructionData _data;
    SlotUpgradeService* _slots = nullptr;
    const MilitaryService* _military = nullptr;
    const NavigationService* _navigation = nullptr;
    DESCRIBE(UnlockDeckSlotNowPopup, (_cards, _card, _price, Submit, OnBought), PopupViewModel)
};

// Base of views that are updated after each upgrade of a slot.
class SlotUpgradeView : public engine::Component {
public:
    void Construct(MilitaryCollectionData& collection, SlotUpgradeService& slots);

protected:
    virtual void draw() = 0;
    SlotUpgradeService* _slots = nullptr;

private:
    void OnStart() override;
    int Order() const override { return 1; }  // starts after the slots, whose order is 0

    MilitaryCollectionData* _collection = nullptr;
    DESCRIBE(SlotUpgradeView, ())
};

// Sells the next group of slots. It is hidden when all groups are sold.
class UpgradeNextSlotsButton : public SlotUpgradeView {
public:
    void Construct(PopupHandler& popups, const NavigationService& navigation);
    void Offer();

private:
    void draw() override;

    int _groupSize = SlotUpgradeService::DefaultGroupSize;
    engine::Ref<engine::Node> _offer, _nothingLeft;
    engine::Ref<Localize> _caption;
    engine::Ref<SlotPriceDisplay> _price;
    engine::Template<UnlockDeckSlotNowPopup> _popup;
    PopupHandler* _popups = nullptr;
    const NavigationService* _navigation = nullptr;
    DESCRIBE(UpgradeNextSlotsButton, (_groupSize, _offer, _nothingLeft, _caption, _price, _popup, Offer),
             SlotUpgradeView)
};

// Sells the next level of one slot. It is hidden when the slot has its highest level.
class UpgradeSlotButton : public SlotUpgradeView {
public:
    void Construct(PopupHandler& popups) { _popups = &popups; }
    void Offer();

private:
    void draw() override;

    engine::Ref<CardSlot> _slot;
    engine::Ref<engine::Node> _buttonPanel;
    engine::Template<UnlockDeckSlotNowPopup> _popup;
    PopupHandler* _popups = nullptr;
    DESCRIBE(UpgradeSlotButton, (_slot, _buttonPanel, _popup, Offer), SlotUpgradeView)
};

// Shows for each group of slots whether it is upgraded. When all are, the background picture changes.
class UnitSlotBackgroundView : public SlotUpgradeView {
    void draw() override;

    std::vector<engine::Ref<engine::Node>> _toUpgradePlaceholders, _upgradedPlaceholders;  // index is the group
    engine::Ref<engine::Image> _image;
    engine::SpriteName _allUpgraded, _notAllUpgraded;
    DESCRIBE(UnitSlotBackgroundView,
             (_toUpgradePlaceholders, _upgradedPlaceholders, _image, _allUpgraded, _notAllUpgraded), SlotUpgradeView)
};

// Shows a badge when all slots of a group are upgraded.
class UnitSlotUpgradedBadge : public SlotUpgradeView {
    void draw() override;

    engine::Ref<engine::Node> _badge;
    std::vector<engine::Ref<CardSlot>> _cardSlots;
    DESCRIBE(UnitSlotUpgradedBadge, (_badge, _cardSlots), SlotUpgradeView)
};

}
