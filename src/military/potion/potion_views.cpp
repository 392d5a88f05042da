#include "potion_views.hpp"

#include "foundation/async_processor.hpp"
#include "military/chests/experience_bonus.hpp"
#include "shell/texts/wording.hpp"
#include "shop/inventory.hpp"
#include "toolkit/effects/scene_effects.hpp"
#include "toolkit/notifications/views.hpp"

namespace SFL::ExperienceBonus {

void PotionExperienceUsePopup::Construct(IExperienceBonusService& bonus, InventoryService& inventory,
                                         OneTimeUIAnimations& effects) {
    _bonus = &bonus;
    _effects = &effects;
    const int hours = bonus.GetPotionDurationInMinutes() / 60;
    _text->Show(Counted(_textLocalizationId, hours), hours);

    inventory.SetItemCurrentlyUsed(InventoryItemType::ExperiencePotion);
    OnClose.Add({&inventory, &InventoryService::SetNoItemCurrentlyUsed});
}

void PotionExperienceUsePopup::Use() {
    if (IsClosed()) return;
    StartOutAnimation();
    if (_bonus->UsePotion()) _effects->Create(OneTimeUIAnimation::ConstructionOption::PotionEffect);
}

void ExperienceBonusExpiredChecker::Construct(const IExperienceBonusService& bonus, NotificationsData& notifications) {
    _bonus = &bonus;
    _notifications = &notifications;
}

// If the time left has grown by more than half a potion's time, the player has used another potion. Then the
// notification is requested again, so that it slides in. Corrections of the clock are much smaller.
void ExperienceBonusExpiredChecker::OnFrame(float) {
    constexpr auto type = NotificationType::ExperienceBonusNotification;
    const engine::TimeSpan before = std::exchange(_timeLeft, _bonus->TimeUntilPotionExpired());
    const bool wasExtended = (_timeLeft - before).TotalMinutes() > _bonus->GetPotionDurationInMinutes() / 2.0;
    const bool isWorking = _bonus->HasPotionExperienceBonus();
    if (wasExtended || !isWorking) _notifications->Withdraw(type);
    if (isWorking) _notifications->Request({.Type = type, .View = _notification});
}

void ExperienceBonusNotification::OnFrame(float) {
    const auto twoDigits = [](long number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    const long seconds = long(_bonus->TimeUntilPotionExpired().TotalSeconds());
    _text->SetText(twoDigits(seconds / 3600) + ":" + twoDigits(seconds / 60 % 60) + ":" + twoDigits(seconds % 60));
}

}
