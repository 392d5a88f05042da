#pragma once
#include "engine/platform/rewarded_ads.hpp"
#include "shell/views/back_actions.hpp"
#include "shop/diamond_costs_button.hpp"

struct ApplicationSettings;
class PremiumTimeService;

// Plays a film. It is grey while none is ready.
class AdButton : public engine::Component {
public:
    void Construct(engine::RewardedAds& ads, BackActionService& backActions);

    engine::Event<> OnAdWatched;  // or skipped

private:
    void OnFrame(float) override;
    void showVideo();
    void holdBackKey();
    void onEnded(engine::AdResult result);

    engine::Ref<engine::Button> _button;
    engine::RewardedAds* _ads = nullptr;
    BackActionService* _backActions = nullptr;
    engine::Subscription _back;
    DESCRIBE(AdButton, (_button, OnAdWatched))
};

// Shows the way in which this player gets a bonus: as a gift of his premium time, for a film, or else for diamonds.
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
