#include "potion_views.hpp"

#include "engine/core/characters.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/chest_sections.hpp"
#include "foundation/config/section.hpp"
#include "military/chests/experience_bonus.hpp"
#include "military/services/slot_upgrades.hpp"
#include "military/services/upgrade_manager.hpp"
#include "shell/texts/wording.hpp"
#include "shop/inventory.hpp"
#include "toolkit/effects/scene_effects.hpp"
#include "toolkit/notifications/views.hpp"

namespace SFL::ExperienceBonus {

void PotionExperienceUsePopup::Construct(IExperienceBonusService& bonus, InventoryService& inventory,
                                         OneTimeUIAnimations& effects, const ConfigService& config) {
    _bonus = &bonus;
    _effects = &effects;
    const double hours = bonus.GetPotionDurationInMinutes() / 60.0;
    _text->Show(Counted(_textLocalizationId, hours), hours,
                std::lround(Section<ClashExperienceBonusConfig>(config).PotionBonus * 100));

    inventory.SetItemCurrentlyUsed(InventoryItemType::ExperiencePotion);
    OnClose.Add({&inventory, &InventoryService::SetNoItemCurrentlyUsed});
}

void PotionExperienceUsePopup::Use() {
    if (IsClosed()) return;
    StartOutAnimation();
    if (_bonus->UsePotion()) _effects->Create(OneTimeUIAnimation::ConstructionOption::PotionEffect);
}

void ShopPotion::Construct(PopupHandler& popups, const UpgradeManager& upgrades, const SlotUpgradeService& slots) {
    _popups = &popups;
    Owner().SetActive(upgrades.IsAnyCardBelowTop() || slots.NextGroup());
}

void ExperienceBonusExpiredChecker::Construct(const IExperienceBonusService& bonus,
                                              ExperienceBonusDataRepository& repository,
                                              NotificationsData& notifications) {
    _bonus = &bonus;
    _potions = &repository.Data();
    _notifications = &notifications;
}

void ExperienceBonusExpiredChecker::OnStart() {
    Keep(_potions->PotionExpiresOn().Watch({this, &ExperienceBonusExpiredChecker::request}));
}

// After each further potion, the notification is requested again, so that it slides in.
void ExperienceBonusExpiredChecker::request() {
    constexpr auto type = NotificationType::ExperienceBonusNotification;
    _notifications->Withdraw(type);
    if (_bonus->HasPotionExperienceBonus()) _notifications->Request({.Type = type, .View = _notification});
}

// Nothing announces that the time is over, so this is checked in every frame.
void ExperienceBonusExpiredChecker::OnFrame(float) {
    if (!_bonus->HasPotionExperienceBonus()) _notifications->Withdraw(NotificationType::ExperienceBonusNotification);
}

void ExperienceBonusNotification::OnFrame(float) {
    const int seconds = int(_bonus->TimeUntilPotionExpired().TotalSeconds());
    _text->SetText(engine::TwoDigits(seconds / 3600) + ':' + engine::TwoDigits(seconds / 60 % 60) + ':' +
                   engine::TwoDigits(seconds % 60));
}

}
