#pragma once
#include "engine/ui/label.hpp"
#include "shell/views/popups.hpp"
#include "shop/diamond_costs_button.hpp"

struct ApplicationSettings;
class Ads;
class AdTimingService;
class PremiumTimeService;

// Asks the player whether films may be shown.
class VideoAdAlertPopup : public PopupViewModel {
public:
    void TriggerOnApply();
    engine::Event<> OnApply;

    DESCRIBE(VideoAdAlertPopup, (TriggerOnApply), PopupViewModel)
};

// Plays a film, after asking for the player's consent at the first time. The button is grey while no film is available,
// and counts down during the pause between two films.
class AdButton : public engine::Component {
public:
    void Construct(Ads& ads, AdTimingService& timing, PopupHandler& popups, BackActionService& backActions);
    void GetBonusWithoutAd() { handleAdWatched(); }  // still counts as a watched film

    engine::Event<> OnAdWatched;  // also raised if the film was skipped
    engine::Event<> OnAdCanceled;

private:
    void OnEnabled() override { checkButtonStatus(); }
    void OnFrame(float) override { checkButtonStatus(); }
    bool isUsable() const;
    void checkButtonStatus();
    void checkAdsActivatedByUser();
    void activateAds();
    void showVideo();
    void handleAdWatched();
    void handleAdCanceled();

    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Node> _adButtonText;
    engine::Ref<engine::Label> _adButtonCountDownText;
    engine::Template<VideoAdAlertPopup> _alertTemplate;
    bool _inactive = false;

    Ads* _ads = nullptr;
    AdTimingService* _timing = nullptr;
    PopupHandler* _popups = nullptr;
    BackActionService* _backActions = nullptr;
    engine::Ref<VideoAdAlertPopup> _alertPopup;
    engine::Subscription _back;
    DESCRIBE(AdButton,
             (_button, _adButtonText, _adButtonCountDownText, _alertTemplate, _inactive, OnAdWatched, OnAdCanceled))
};

// Shows one of three buttons for getting a bonus: free during premium time, for a film, or for diamonds in editions
// without films.
class BonusButtons : public engine::Component {
public:
    void Construct(const ApplicationSettings& settings, const PremiumTimeService& premium);
    void SetCosts(double diamonds) { _diamondCostsButton->SetCosts(diamonds); }

    engine::Event<> OnTaken;

private:
    void OnFrame(float) override;

    engine::Ref<AdButton> _adButton;
    engine::Ref<engine::Button> _premiumButton;
    engine::Ref<DiamondCostsButton> _diamondCostsButton;
    const ApplicationSettings* _settings = nullptr;
    const PremiumTimeService* _premium = nullptr;
    DESCRIBE(BonusButtons, (_adButton, _premiumButton, _diamondCostsButton, OnTaken))
};
