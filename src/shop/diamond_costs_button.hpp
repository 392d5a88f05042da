#pragma once
#include "engine/motion/timeline.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"

class HardCurrencyService;

// Raised when the player lacks the diamonds for something. The shop then opens with its diamonds.
struct NotEnoughDiamondsSignal : engine::Event<> {};

// Names what the diamonds of the button on its node are spent on. The button's owner may append a town or an item.
class TrackingID : public engine::Component {
public:
    std::string ID;
    DESCRIBE(TrackingID, (ID))
};

// Shows a price in diamonds, and takes the diamonds when it is tapped. It is grey while it has no price.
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
    engine::Ref<engine::Label> _price;
    engine::Ref<engine::Timeline> _tooDear;
    DESCRIBE(DiamondCostsButton, (OnBuySucessful, OnBuyFailed, uiButton, _costs, _price, _tooDear))
};
