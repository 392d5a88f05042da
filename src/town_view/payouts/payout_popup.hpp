#pragma once
#include "economy/currency.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"
#include "toolkit/effects/flying_icons.hpp"

class DataSaveHandler;
class MessagingService;

// Shows the Money and the Glory that a popup will pay.
class GainsView : public engine::Component {
public:
    void Construct(UIParticleService& icons, const UIActionsRepository& actions) {
        _icons = &icons;
        _actions = &actions;
    }

    void Show(CurrencyAmounts gains);
    void CountUp() { CountUpFrom(0); }
    void CountUpFrom(double share);
    void Fly() const;  // shows icons that fly to the town's header; does nothing if the player has left the town

private:
    engine::Routine count(double from);
    void write(double share);

    engine::Ref<engine::Label> _moneyAmountText, _gloryAmountText;
    std::string _sign;
    float _countingSeconds = 0.9f;
    engine::Ref<const UIParticleAnimationTemplate> _popupMoneyAnimationTemplate, _popupGloryAnimationTemplate;
    UIParticleService* _icons = nullptr;
    const UIActionsRepository* _actions = nullptr;
    CurrencyAmounts _gains;
    engine::RoutineHandle _counting;
    DESCRIBE(GainsView, (_moneyAmountText, _gloryAmountText, _sign, _countingSeconds, _popupMoneyAnimationTemplate,
                         _popupGloryAnimationTemplate, CountUp))
};

// A popup that pays its gains once, whether the player collects them, closes it or goes back. Gains for which the
// player has given something are also paid when the popup is destroyed, and before the game is saved.
class PayoutPopup : public PopupViewModel {
public:
    void Construct(DataSaveHandler& saves, MessagingService& messages);
    void Collect();

protected:
    bool isPaid() const { return _isPaid; }
    engine::Ref<GainsView> _gains;

private:
    virtual void pay() = 0;
    virtual bool isOwed() const = 0;

    void OnDestroyed() final { payWhatIsOwed(); }
    void payWhatIsOwed();
    void payOnce();

    bool _spawnParticles = true;
    bool _isPaid = false;
    MessagingService* _messages = nullptr;
    DESCRIBE(PayoutPopup, (_gains, _spawnParticles, Collect), PopupViewModel)
};
