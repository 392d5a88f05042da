#include "experience_bonus.hpp"

#include "backend/time_sync_service.hpp"
#include "economy/timed_bonus.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_service.hpp"
#include "shop/inventory.hpp"

namespace SFL::ExperienceBonus {

int ExperienceBonusService::GetPotionDurationInMinutes() const {
    return _config.Config().clashExperienceBonusConfig.PotionBonusTimeInMinutes;
}

engine::TimeSpan ExperienceBonusService::TimeUntilPotionExpired() const {
    return std::max(*_data.PotionExpiresOn() - _clock.UtcNow(), engine::TimeSpan());
}

bool ExperienceBonusService::UsePotion() {
    if (!_inventory.RequestItems(InventoryItemType::ExperiencePotion, 1)) return false;
    const engine::DateTime start = _clock.UtcNow() + TimeUntilPotionExpired();
    _data.PotionExpiresOn() = start + engine::TimeSpan::FromMinutes(GetPotionDurationInMinutes());
    _uses.CountUse(UsageType::ExperiencePotion);
    return true;
}

bool ExperienceBonusService::HasAdExperienceBonus() const { return _adBonus.IsBonusActive(); }

float ExperienceBonusService::potionBonus() const {
    return HasPotionExperienceBonus() ? _config.Config().clashExperienceBonusConfig.PotionBonus : 0;
}

float ExperienceBonusService::adBonus() const {
    return HasAdExperienceBonus() ? _config.Config().clashExperienceBonusConfig.AdBonus : 0;
}

}
