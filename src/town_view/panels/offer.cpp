#include "offer.hpp"

#include "shop/diamond_costs_button.hpp"
#include "shop/power_ups.hpp"

using Content = BuyOutputUpgradeWithDiamondsNotificationContent;

void Content::Construct(BuyProducerUpgradeService& offers, const TimeFormattingService& times,
                        engine::Pointers& pointers) {
    _times = &times;
    _offers = &offers;
    _costsButton->Deal = [this] { return _offers->Buy(producer()); };
    Keep(pointers.OnAnyPress.Subscribe({this, &Content::onPress}));
}

void Content::onPress(const engine::Ref<engine::Node>& pressed) {
    if (!pressed || !pressed->IsWithin(Owner())) _bubble->Hide();
}

void Content::Show() {
    StopRoutines();
    _bubble->Show();
    Start(stay());
}

// Updates the price in every frame, so that the player pays exactly what the button shows.
engine::Routine Content::stay() {
    const engine::Time& clock = Owner().GetWorld().Clock();
    const double end = clock.Now + _secondsDisplayed;
    const int level = producer().OutputLevel;
    while (_bubble->IsVisible() && clock.Now < end && producer().OutputLevel == level &&
           !producer().EnoughMoneyForUpgrade) {
        showOffer();
        co_await engine::NextFrame();
    }
    _bubble->Hide();
}

void Content::showOffer() {
    const auto offer = _offers->OfferFor(producer());
    _costsButton->SetCosts(offer ? offer->Diamonds : 0);
    if (!offer) return _waitingTime->Show(_noIncomeText);
    _waitingTime->Show(_waitingText, _times->FormatTime(float(std::ceil(offer->Wait))));
}
