#pragma once
#include "engine/motion/animator.hpp"
#include "foundation/config/kinds.hpp"
#include "shell/texts/localize.hpp"
#include "shop/diamond_costs_button.hpp"
#include "toolkit/layout/screen_positions.hpp"

class ConfigService;
class DailyUseService;
class InventoryService;

// The shop's row for one kind of item. It offers to use an item that the player has, or else to buy one. Another
// component carries out the use; design data connect it:  "InventoryItem": { "OnUse": { "#Row": "Drink" } }
class InventoryItem : public engine::Component {
public:
    void Construct(InventoryService& inventory, DailyUseService& uses, const ConfigService& config);
    void Use();

    engine::Event<> OnUse;  // without a listener the use button is disabled

private:
    void OnFrame(float) override;
    void showEffect(const ConfigService& config);
    bool canBeUsed() const;
    bool buy();

    InventoryItemType _itemType{};
    engine::Ref<Localize> _effectText, _stockText;
    engine::Ref<engine::Node> _stockTag;
    engine::Ref<engine::Button> _useButton;
    engine::Ref<DiamondCostsButton> _buyButton;
    // Only time warps have them: a use beyond today's costs diamonds.
    std::optional<engine::Ref<engine::Node>> _payButton;
    std::optional<engine::Ref<DiamondPrice>> _usePrice;
    engine::Ref<engine::Animator> _animator;
    InventoryService* _inventory = nullptr;
    DailyUseService* _uses = nullptr;
    DESCRIBE(InventoryItem, (_itemType, _effectText, _stockText, _stockTag, _useButton, _buyButton, _payButton,
                             _usePrice, _animator, OnUse, Use))
};

// Tells how many more time warps can be used today, or what one beyond them costs.
class DailyUsesText : public engine::Component {
public:
    void Construct(DailyUseService& uses) { _uses = &uses; }

private:
    void OnFrame(float) override;

    UsageType _type{};
    engine::Ref<Localize> _text;
    DailyUseService* _uses = nullptr;
    DESCRIBE(DailyUsesText, (_type, _text))
};

// Registers the screen position of an item's row under the name of the item's type.
class InventoryItemPositionSetter : public ScreenPositionSetter {
public:
    std::string Key() const override { return engine::NameOf(_itemType); }

private:
    InventoryItemType _itemType{};
    DESCRIBE(InventoryItemPositionSetter, (_itemType), ScreenPositionSetter)
};
