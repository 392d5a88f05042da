#include "bonus_buttons.hpp"

#include "shell/application_settings.hpp"
#include "shop/membership.hpp"

static constexpr auto placement = "rewardedVideo";

void AdButton::Construct(engine::RewardedAds& ads, BackActionService& backActions) {
    _ads = &ads;
    _backActions = &backActions;
    _button->OnClick.Add({this, &AdButton::showVideo});
}

void AdButton::OnFrame(float) { _button->SetInteractable(_ads->IsReady(placement)); }

void AdButton::showVideo() {
    if (!_ads->IsReady(placement)) return;
    holdBackKey();
    _ads->Show(placement, {this, &AdButton::onEnded});
}

// Behind the film the key would close the popup that waits for its end.
void AdButton::holdBackKey() { _back = _backActions->Hold({this, &AdButton::holdBackKey}); }

void AdButton::onEnded(engine::AdResult result) {
    _back.End();
    if (result != engine::AdResult::Failed) OnAdWatched();
}

void BonusButtons::Construct(const ApplicationSettings& settings, const PremiumTimeService& premium) {
    _settings = &settings;
    _premium = &premium;
    for (auto* way : {&_adButton->OnAdWatched, &_premiumButton->OnClick, &_diamondCostsButton->OnBuySucessful})
        way->Add([this] { OnTaken(); });
}

void BonusButtons::OnFrame(float) {
    const bool isPremium = _premium->IsBonusActive();
    _premiumButton->Owner().SetActive(isPremium);
    _adButton->Owner().SetActive(!isPremium && _settings->UseAds);
    _diamondCostsButton->Owner().SetActive(!isPremium && !_settings->UseAds);
}
