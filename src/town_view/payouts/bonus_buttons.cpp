/*
 * Gives the player a bonus for a film, for diamonds, or for free during premium time. AdButton
 * checks the cooldown and the consent, plays the film through Ads and reports it to
 * AdTimingService before it raises its event. BonusButtons chooses the visible button each frame
 * and merges the ways to a bonus into OnTaken.
 */
#include "bonus_buttons.hpp"

#include "ads.hpp"
#include "shell/application_settings.hpp"
#include "shop/membership.hpp"

void VideoAdAlertPopup::TriggerOnApply() {
    // A popup that is already closed must not raise OnApply again, as that would start another
    // film.
    if (IsClosed()) return;
    StartOutAnimation();
    OnApply();
}

void AdButton::Construct(Ads& ads, AdTimingService& timing, PopupHandler& popups, BackActionService& backActions) {
    _ads = &ads;
    _timing = &timing;
    _popups = &popups;
    _backActions = &backActions;
    _button->OnClick.Add({this, &AdButton::checkAdsActivatedByUser});
}

bool AdButton::isUsable() const {
    // Without a listener on OnAdWatched nobody would grant the bonus, so the button stays
    // unusable.
    return !_timing->CheckAdOnCooldown() && !_inactive && !OnAdWatched.IsEmpty() && _ads->IsAdsAvailable();
}

void AdButton::checkButtonStatus() {
    const bool isOnCooldown = _timing->CheckAdOnCooldown();
    _button->SetInteractable(isUsable());
    _adButtonText->SetActive(isUsable());
    _adButtonCountDownText->Owner().SetActive(isOnCooldown);
    // The countdown appears only during a cooldown. If the button is unusable for another reason,
    // neither text is shown.
    if (isOnCooldown) _adButtonCountDownText->SetText(_timing->GetCountDownText());
}

void AdButton::checkAdsActivatedByUser() {
    if (!isUsable()) return;
    if (_timing->VideoAdsPermited) return showVideo();
    // A popup that is still open is kept, so that a second tap does not put another on top.
    if (_alertPopup && !_alertPopup->IsClosed()) return;
    _alertPopup = &_popups->Create(_alertTemplate);
    _alertPopup->OnApply.Add({this, &AdButton::activateAds});
    _alertPopup->StartInAnimation();
}

void AdButton::activateAds() {
    _timing->VideoAdsPermited = true;
    showVideo();
}

void AdButton::showVideo() {
    // Without this, the back key would close the popup that waits for the end of the film.
    _back = _backActions->HoldInFront([] {});
    const Ads::Handler watched{this, &AdButton::handleAdWatched};
    // The back key must be held before this call. If no film is ready, Show calls handleAdCanceled
    // at once, and that ends the hold.
    _ads->Show(Ads::DefaultPlacement, watched, watched, {this, &AdButton::handleAdCanceled});
}

void AdButton::handleAdWatched() {
    engine::LogInfo("Handle Ad Watched");
    _back.End();
    // The film is counted before the event, so listeners already find the new cooldown.
    _timing->AdWatched();
    OnAdWatched();
}

void AdButton::handleAdCanceled() {
    _back.End();
    OnAdCanceled();
}

void BonusButtons::Construct(const ApplicationSettings& settings, const PremiumTimeService& premium) {
    _settings = &settings;
    _premium = &premium;
    _premiumButton->OnClick.Add({_adButton.Get(), &AdButton::GetBonusWithoutAd});
    // The premium button needs no entry of its own, because GetBonusWithoutAd also raises
    // OnAdWatched. This listener also satisfies the test for one in isUsable.
    for (auto* way : {&_adButton->OnAdWatched, &_diamondCostsButton->OnBuySucessful}) way->Add([this] { OnTaken(); });
}

void BonusButtons::OnFrame(float) {
    const bool isPremium = _premium->IsBonusActive();
    _premiumButton->Owner().SetActive(isPremium);
    _adButton->Owner().SetActive(!isPremium && _settings->UseAds);
    _diamondCostsButton->Owner().SetActive(!isPremium && !_settings->UseAds);
}
