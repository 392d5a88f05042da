/*
 * Derives the battle experience bonuses from the potion's stored end time and the state of the
 * advertisement bonus. Nothing needs to be reset when a potion runs out, because each query
 * compares the end time with the clock.
 */
#include "experience_bonus.hpp"

#include "backend/time_sync_service.hpp"
#include "economy/timed_bonus.hpp"
#include "foundation/config/chest_sections.hpp"
#include "foundation/config/section.hpp"
#include "shop/inventory.hpp"

namespace SFL::ExperienceBonus {

int ExperienceBonusService::GetPotionDurationInMinutes() const {
    return Section<ClashExperienceBonusConfig>(_config).PotionBonusTimeInMinutes;
}

engine::TimeSpan ExperienceBonusService::TimeUntilPotionExpired() const {
    // An end time in the past gives zero, not a negative span, so UsePotion can add the result to
    // the current time.
    return std::max(*_data.PotionExpiresOn() - _clock.UtcNow(), engine::TimeSpan());
}

bool ExperienceBonusService::UsePotion() {
    // A refused request leaves the end time and the use count unchanged.
    if (!_inventory.RequestItems(InventoryItemType::ExperiencePotion, 1)) return false;
    const engine::DateTime start = _clock.UtcNow() + TimeUntilPotionExpired();
    _data.PotionExpiresOn() = start + engine::TimeSpan::FromMinutes(GetPotionDurationInMinutes());
    _uses.CountUse(UsageType::ExperiencePotion);
    return true;
}

bool ExperienceBonusService::HasAdExperienceBonus() const { return _adBonus.IsBonusActive(); }

float ExperienceBonusService::potionBonus() const {
    return HasPotionExperienceBonus() ? Section<ClashExperienceBonusConfig>(_config).PotionBonus : 0;
}

float ExperienceBonusService::adBonus() const {
    return HasAdExperienceBonus() ? Section<ClashExperienceBonusConfig>(_config).AdBonus : 0;
}

}
