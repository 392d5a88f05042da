#pragma once
#include "engine/motion/timeline.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"

class HardCurrencyService;
struct ShopNeed;

// Raised with the price when the player lacks the diamonds for something. The shop then opens with its diamonds.
struct NotEnoughDiamondsSignal : engine::Event<double> {};

// What the shop says when it opens because the player cannot pay that price.
ShopNeed DiamondNeed(const HardCurrencyService& diamonds, double price);

// Shows a price in diamonds. It has a colour of its own while the player has too few.
class DiamondPrice : public engine::Component {
public:
    void Construct(const HardCurrencyService& diamonds);
    void Show(double diamonds);
    bool IsAffordable() const;
    ShopNeed Need() const;

private:
    void OnFrame(float) override { showWhetherAffordable(); }
    void showWhetherAffordable();

    engine::Ref<engine::Label> _text;
    engine::Colour _tooDear{1, 0, 0, 1};
    std::optional<engine::Colour> _usual;
    const HardCurrencyService* _diamonds = nullptr;
    double _price = 0;
    DESCRIBE(DiamondPrice, (_text, _tooDear))
};

// Names what the diamonds of the button on its node are spent on. The button's owner may append a town or an item.
class TrackingID : public engine::Component {
public:
    std::string ID;
    DESCRIBE(TrackingID, (ID))
};

// Shows a price in diamonds, and takes the diamonds when it is tapped. It is grey while it has no price, and ignores
// taps just after it has appeared or got one.
//     { "use": "DiamondButton", "spend": "BuyBossTime", "bought": { "#Popup": "AddTime" } }
class DiamondCostsButton : public engine::Component {
public:
    void Construct(HardCurrencyService& diamonds, NotEnoughDiamondsSignal& notEnough);

    double Costs() const { return _costs; }
    void SetCosts(double costs);  // rounded down

    // Set this for an action that takes the diamonds itself because it may fail. The button then takes none.
    std::function<bool()> Deal;

    engine::Event<> OnBuySucessful, OnBuyFailed;
    engine::Ref<engine::Button> uiButton;

private:
    void OnEnabled() override { show(); }
    void show();
    void buy();

    HardCurrencyService* _diamonds = nullptr;
    NotEnoughDiamondsSignal* _notEnough = nullptr;
    double _costs = 0;
    engine::Ref<DiamondPrice> _price;
    engine::Ref<engine::Timeline> _tooDear;
    DESCRIBE(DiamondCostsButton, (OnBuySucessful, OnBuyFailed, uiButton, _costs, _price, _tooDear))
};
