#pragma once
// The views of the battle potion: its row in the shop, the question whether to use it, and the notification tab while
// it works.
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"
#include "toolkit/notifications/requests.hpp"

class ConfigService;
class InventoryService;
class OneTimeUIAnimations;
class SlotUpgradeService;
class UpgradeManager;

namespace SFL::ExperienceBonus {

class ExperienceBonusData;
class IExperienceBonusService;
struct ExperienceBonusDataRepository;

// Asks the player whether to use a potion.
class PotionExperienceUsePopup : public PopupViewModel {
public:
    void Construct(IExperienceBonusService& bonus, InventoryService& inventory, OneTimeUIAnimations& effects,
                   const ConfigService& config);
    void Use();

private:
    engine::Ref<Localize> _text;
    // Has the hours that a potion works as {0}, and the additional experience in percent as {1}.
    std::string _textLocalizationId = "shop.item.ExperiencePotion.effect";
    IExperienceBonusService* _bonus = nullptr;
    OneTimeUIAnimations* _effects = nullptr;
    DESCRIBE(PotionExperienceUsePopup, (_text, _textLocalizationId, Use), PopupViewModel)
};

// Opens the PotionExperienceUsePopup for the button in the shop's row. Hides the row from players who need no more
// experience.
class ShopPotion : public engine::Component {
public:
    void Construct(PopupHandler& popups, const UpgradeManager& upgrades, const SlotUpgradeService& slots);
    void Offer() { _popups->Show(_popup); }

private:
    engine::Template<PotionExperienceUsePopup> _popup;
    PopupHandler* _popups = nullptr;
    DESCRIBE(ShopPotion, (_popup, Offer))
};

// Shows a notification tab while a potion works.
class ExperienceBonusExpiredChecker : public engine::Component {
public:
    void Construct(const IExperienceBonusService& bonus, ExperienceBonusDataRepository& repository,
                   NotificationsData& notifications);

private:
    void OnStart() override;
    void OnFrame(float) override;
    void request();

    engine::Template<GameNotification> _notification;
    const IExperienceBonusService* _bonus = nullptr;
    ExperienceBonusData* _potions = nullptr;
    NotificationsData* _notifications = nullptr;
    DESCRIBE(ExperienceBonusExpiredChecker, (_notification))
};

// Shows on the notification tab how long the potion still works, as hours:minutes:seconds.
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
