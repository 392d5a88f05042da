#pragma once
// The battle potion on the screen: its row in the shop, the question before it is drunk, and its tab while it works.
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"
#include "toolkit/notifications/requests.hpp"

class InventoryService;
class OneTimeUIAnimations;

namespace SFL::ExperienceBonus {

class IExperienceBonusService;

// Asks whether to drink a potion.
class PotionExperienceUsePopup : public PopupViewModel {
public:
    void Construct(IExperienceBonusService& bonus, InventoryService& inventory, OneTimeUIAnimations& effects);
    void Use();

private:
    engine::Ref<Localize> _text;
    std::string _textLocalizationId = "popup.potion.use.text";  // takes the whole hours as {0}
    IExperienceBonusService* _bonus = nullptr;
    OneTimeUIAnimations* _effects = nullptr;
    DESCRIBE(PotionExperienceUsePopup, (_text, _textLocalizationId, Use), PopupViewModel)
};

// What the use button of the shop's row does.
class ShopPotion : public engine::Component {
public:
    void Construct(PopupHandler& popups) { _popups = &popups; }
    void Offer() { _popups->Show(_popup); }

private:
    engine::Template<PotionExperienceUsePopup> _popup;
    PopupHandler* _popups = nullptr;
    DESCRIBE(ShopPotion, (_popup, Offer))
};

// Keeps a tab in the notification column exactly while a potion works.
class ExperienceBonusExpiredChecker : public engine::Component {
public:
    void Construct(const IExperienceBonusService& bonus, NotificationsData& notifications);

private:
    void OnFrame(float) override;

    engine::Template<GameNotification> _notification;
    const IExperienceBonusService* _bonus = nullptr;
    NotificationsData* _notifications = nullptr;
    engine::TimeSpan _timeLeft;  // in the last frame
    DESCRIBE(ExperienceBonusExpiredChecker, (_notification))
};

// Counts the potion's time down on that tab, with all its hours.
class ExperienceBonusNotification : public engine::Component {
public:
    void Construct(const IExperienceBonusService& bonus) { _bonus = &bonus; }

private:
    void OnFrame(float) override;

    engine::Ref<engine::Label> _text;
    const IExperienceBonusService* _bonus = nullptr;
    DESCRIBE(ExperienceBonusNotification, (_text))
};

}
