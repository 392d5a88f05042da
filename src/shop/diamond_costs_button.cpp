/*
 * Shows a price in diamonds, colours it by what the player can pay, and handles the tap that
 * spends it. SetCosts stores the price and show passes it to DiamondPrice, which checks the
 * balance again on every frame. A tap ends in OnBuySucessful, in OnBuyFailed with a signal
 * carrying the price, or in a refusal by the button.
 */
#include "diamond_costs_button.hpp"

#include "economy/wallets.hpp"
#include "foundation/currency_formatting.hpp"
#include "shell/views/views.hpp"

ShopNeed DiamondNeed(const HardCurrencyService& diamonds, double price) {
    // The shortfall is calculated at each call, so it shrinks as diamonds arrive: a price of 500
    // with 120 owned gives 380. The wallet is held by reference and must outlive the result.
    return {"shop.need.diamonds", [&diamonds, price] { return price - diamonds.CurrentHardCurrency(); }};
}

void DiamondPrice::Construct(const HardCurrencyService& diamonds) {
    _diamonds = &diamonds;
    _usual = _text->Fill;
}

void DiamondPrice::Show(double diamonds) {
    _price = diamonds;
    _text->SetText(PriceText(diamonds));
    showWhetherAffordable();
}

ShopNeed DiamondPrice::Need() const { return DiamondNeed(*_diamonds, _price); }

bool DiamondPrice::IsAffordable() const { return _diamonds->CanPay(_price); }

void DiamondPrice::showWhetherAffordable() { _text->Fill = IsAffordable() ? _usual : _tooDear; }

void DiamondCostsButton::Construct(HardCurrencyService& diamonds, NotEnoughDiamondsSignal& notEnough) {
    _diamonds = &diamonds;
    _notEnough = &notEnough;
    uiButton->IgnoresEarlyTaps = true;
    Keep(uiButton->OnClick.Subscribe({this, &DiamondCostsButton::buy}));
}

void DiamondCostsButton::SetCosts(double costs) {
    // The rounded prices are compared, so going from 9 to 9.7 redraws nothing. A disabled button
    // only stores the price, and OnEnabled shows it later.
    if (std::exchange(_costs, std::floor(costs)) != std::floor(costs) && IsOn()) show();
}

void DiamondCostsButton::show() {
    _price->Show(_costs);
    uiButton->SetInteractable(_costs > 0);
}

void DiamondCostsButton::buy() {
    // This check comes before Deal as well, so an action that pays for itself is not started
    // without enough diamonds.
    if (!_diamonds->CanPay(_costs)) {
        _tooDear->Play();
        OnBuyFailed();
        return (*_notEnough)(_costs);
    }
    if (!Owner().Get<TrackingID>()) engine::LogError("No TrackingID on " + Owner().Name);
    // Deal replaces the payment here, otherwise the diamonds would be taken twice.
    if (Deal ? Deal() : _diamonds->RequestHardCurrency(_costs)) OnBuySucessful();
    else uiButton->Refuse();
}
