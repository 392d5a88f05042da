#pragma once
// The two offers of the chest inventory: to end a timer at once, and one more slot.
#include "chest_tile.hpp"
#include "shell/views/popups.hpp"

class DailyUseService;
class HardCurrencyService;
class InventoryService;
class NavigationService;

// One of the two ways to pay for a timer. It shows its price, in another colour while the player cannot pay it.
class OpenChestNowButton : public engine::Component {
public:
    void Init(double costs);
    virtual bool IsAvailable() const = 0;
    virtual bool Pay() = 0;  // all or nothing

protected:
    virtual std::string priceText() const = 0;

    double _costs = 0;
    int spriteCode = 0;  // of the icon in the text

private:
    void OnFrame(float) override { showAvailability(); }
    void showAvailability() { _text->Fill = IsAvailable() ? _available : _notAvailable; }

    engine::Ref<engine::Label> _text;
    engine::Colour _available{1}, _notAvailable{1, 0, 0, 1};
    DESCRIBE(OpenChestNowButton, (_text, _available, _notAvailable, spriteCode))
};

// With keys. Each payment counts as one of the day's uses.
class OpenChestNowKeyButton : public OpenChestNowButton {
public:
    OpenChestNowKeyButton() { spriteCode = 33; }
    void Construct(InventoryService& inventory, DailyUseService& uses);
    bool IsAvailable() const override;
    bool Pay() override;

private:
    std::string priceText() const override;

    InventoryService* _inventory = nullptr;
    DailyUseService* _uses = nullptr;
    DESCRIBE(OpenChestNowKeyButton, (), OpenChestNowButton)
};

// With diamonds, of which the player needs more than the price.
class OpenChestNowDiamondButton : public OpenChestNowButton {
public:
    OpenChestNowDiamondButton() { spriteCode = 2; }
    void Construct(HardCurrencyService& diamonds) { _diamonds = &diamonds; }
    bool IsAvailable() const override;
    bool Pay() override;

private:
    std::string priceText() const override;

    HardCurrencyService* _diamonds = nullptr;
    DESCRIBE(OpenChestNowDiamondButton, (), OpenChestNowButton)
};

// Offers to end a chest's timer at the prices of the moment in which it opens. It closes when the timer ends by itself.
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

    // A payment is told after it was taken. OnCancel tells that the player declines.
    engine::Event<> OnKeyPayment, OnKeyPaymentInsufficient, OnDiamondPayment, OnDiamondPaymentInsufficient;

private:
    enum class Payment { NotNeeded, Paid, Insufficient };
    void OnStart() override;
    void OnFrame(float) override;
    bool isTimerRunning() const;
    Payment payWith(OpenChestNowButton& button);

    engine::Ref<OpenChestNowKeyButton> _openChestNowKeyButton;
    engine::Ref<OpenChestNowDiamondButton> _openChestNowDiamondButton;
    engine::Ref<Localize> _title, _openChestNowText;  // the text takes the keys as {0} and the diamonds as {1}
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

// Asks whether to buy a slot for one more chest.
class UnlockSlotNowPopup : public PopupViewModel {
public:
    struct ConstructionData {
        engine::Callback<> SubmitAction;  // takes the price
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
