#pragma once
// The popups of the chest inventory: one sells the rest of a chest's timer, the other an additional slot.
#include "chest_tile.hpp"
#include "shell/views/popups.hpp"

class DailyUseService;
class HardCurrencyService;
class InventoryService;
class NavigationService;
struct ShopNeed;

// A button that ends a chest's timer for keys or diamonds. Its price has another colour while the player cannot pay it.
class OpenChestNowButton : public engine::Component {
public:
    void Init(double costs);
    virtual bool IsAvailable() const = 0;
    virtual bool Pay() = 0;  // returns false, and takes nothing, if the player has too little
    virtual ShopNeed Need() const = 0;

protected:
    virtual std::string priceText() const = 0;

    double _costs = 0;
    int spriteCode = 0;  // index of the icon that is shown in the text

private:
    void OnFrame(float) override { showAvailability(); }
    void showAvailability() { _text->Fill = IsAvailable() ? _available : _notAvailable; }

    engine::Ref<engine::Label> _text;
    engine::Colour _available{1}, _notAvailable{1, 0, 0, 1};
    DESCRIBE(OpenChestNowButton, (_text, _available, _notAvailable, spriteCode))
};

// Pays with keys. Each payment counts as one of the player's daily uses.
class OpenChestNowKeyButton : public OpenChestNowButton {
public:
    OpenChestNowKeyButton() { spriteCode = 33; }
    void Construct(InventoryService& inventory, DailyUseService& uses);
    bool IsAvailable() const override;
    bool Pay() override;
    ShopNeed Need() const override;

private:
    std::string priceText() const override;

    InventoryService* _inventory = nullptr;
    DailyUseService* _uses = nullptr;
    DESCRIBE(OpenChestNowKeyButton, (), OpenChestNowButton)
};

// Pays with diamonds. The player needs more diamonds than the price.
class OpenChestNowDiamondButton : public OpenChestNowButton {
public:
    OpenChestNowDiamondButton() { spriteCode = 2; }
    void Construct(HardCurrencyService& diamonds) { _diamonds = &diamonds; }
    bool IsAvailable() const override;
    bool Pay() override;
    ShopNeed Need() const override;

private:
    std::string priceText() const override;

    HardCurrencyService* _diamonds = nullptr;
    DESCRIBE(OpenChestNowDiamondButton, (), OpenChestNowButton)
};

// Sells the rest of a chest's timer. The prices are set when the popup opens. It closes when the timer ends.
class OpenChestNowPopup : public PopupViewModel {
public:
    struct ConstructionData {
        SFL::Inventory::Chest Chest;
        const SFL::Clashes::FightRewardData& Look;
    };
    void Construct(const ConstructionData& data, SFL::Inventory::IClashInventoryService& inventory,
                   const NavigationService& navigation);

    void OnKeyButtonClick();
    void OnDiamondButtonClick();

    // Raised after a payment was taken, or if the player could not pay. OnCancel is raised if the player declines.
    engine::Event<> OnKeyPayment, OnKeyPaymentInsufficient, OnDiamondPayment, OnDiamondPaymentInsufficient;

private:
    enum class Payment { NotNeeded, Paid, Insufficient };
    void OnStart() override;
    void OnFrame(float) override;
    bool isTimerRunning() const;
    Payment payWith(OpenChestNowButton& button);

    engine::Ref<OpenChestNowKeyButton> _openChestNowKeyButton;
    engine::Ref<OpenChestNowDiamondButton> _openChestNowDiamondButton;
    // _openChestNowText has the price in keys as {0} and in diamonds as {1}.
    engine::Ref<Localize> _title, _openChestNowText;
    engine::Ref<engine::Image> _picture;
    engine::Ref<SFL::Inventory::InventoryItemTextView> _timeLeft;
    SFL::Inventory::Chest _chest;
    SFL::Inventory::IClashInventoryService* _inventory = nullptr;
    const NavigationService* _navigation = nullptr;
    DESCRIBE(OpenChestNowPopup,
             (_openChestNowKeyButton, _openChestNowDiamondButton, _title, _openChestNowText, _picture, _timeLeft,
              OnKeyButtonClick, OnDiamondButtonClick, OnKeyPayment, OnKeyPaymentInsufficient, OnDiamondPayment,
              OnDiamondPaymentInsufficient),
             PopupViewModel)
};

// Asks the player whether to buy an additional slot.
class UnlockSlotNowPopup : public PopupViewModel {
public:
    struct ConstructionData {
        engine::Callback<> SubmitAction;  // takes the diamonds
        engine::Callback<> CancelAction = {};
        int Costs = 0;
    };
    void Construct(const ConstructionData& data);
    void Submit();

private:
    engine::Ref<engine::Label> _costsText;
    engine::Callback<> _submitAction;
    DESCRIBE(UnlockSlotNowPopup, (_costsText, Submit), PopupViewModel)
};
