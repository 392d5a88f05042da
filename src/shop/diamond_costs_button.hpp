#pragma once
#include "engine/motion/timeline.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"

class HardCurrencyService;

// The player wants something for which he lacks the diamonds: the shop opens on them.
struct NotEnoughDiamondsSignal : engine::Event<> {};

// Names what the diamonds of the button beside it are spent on. Its owner may add for which town or item.
class TrackingID : public engine::Component {
public:
    std::string ID;
    DESCRIBE(TrackingID, (ID))
};

// Shows a price in diamonds and takes it, all or nothing. It is grey while it has none.
//     { "use": "DiamondButton", "spend": "BuyBossTime", "bought": { "#Popup": "AddTime" } }
class DiamondCostsButton : public engine::Component {
public:
    void Construct(HardCurrencyService& diamonds, NotEnoughDiamondsSignal& notEnough);

    double Costs() const { return _costs; }
    void SetCosts(double costs);  // rounded down

    // For a deed that takes its price itself, because it may be refused: then the button takes nothing.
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
