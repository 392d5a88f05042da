#include "upgrade_manager.hpp"

#include "battle_experience.hpp"
#include "economy/towns.hpp"
#include "foundation/config/unit_sections.hpp"
#include "foundation/messaging_service.hpp"
#include "military_service.hpp"

double UpgradeManager::CurrentGoldAmount() const { return _towns.GetCurrencyOfAllTowns(SoftCurrency::Money); }

double UpgradeManager::CurrentBattleExperienceAmount() const { return _experience.GetBattleExperience(); }

bool UpgradeManager::IsUnlockLevelReached(std::string_view id) const { return _military.IsCardUnlockable(id); }

int UpgradeManager::GetUnlockLevel(std::string_view id) const { return _config.GetUnitUnlockLevel(id); }

double UpgradeManager::GetUnlockGoldCost(std::string_view id) const { return _config.GetUnitUnlockGoldCost(id); }

double UpgradeManager::GetUnlockExpCost(std::string_view id) const { return _config.GetUnitUnlockExpCost(id); }

bool UpgradeManager::EnoughExpToUnlock(std::string_view id) const {
    return IsUnlockLevelReached(id) && Covers(CurrentBattleExperienceAmount(), GetUnlockExpCost(id));
}

bool UpgradeManager::EnoughMoneyToUnlock(std::string_view id) const {
    return IsUnlockLevelReached(id) && Covers(CurrentGoldAmount(), GetUnlockGoldCost(id));
}

bool UpgradeManager::RequestUnlock(std::string_view id) {
    if (!CanUnlock(id) || _military.IsCardUnlocked(id)) return false;
    pay(GetUnlockExpCost(id), GetUnlockGoldCost(id));
    _military.SetLockStatusForID(id, true);
    OnUnlock();
    return true;
}

double UpgradeManager::GetLevelUpGoldCost(std::string_view id) const {
    return _config.UnitUpgradeCostsGold(id, _military.GetLevelByID(id));
}

double UpgradeManager::GetLevelUpExpCost(std::string_view id) const {
    return _config.UnitUpgradeCostsExperience(_config.GetUnitLevelData(id)._quality, _military.GetLevelByID(id) + 1);
}

bool UpgradeManager::EnoughExpToLevelUp(std::string_view id) const {
    return Covers(CurrentBattleExperienceAmount(), GetLevelUpExpCost(id));
}

bool UpgradeManager::EnoughMoneyToLevelUp(std::string_view id) const {
    return Covers(CurrentGoldAmount(), GetLevelUpGoldCost(id));
}

bool UpgradeManager::CanLevelUp(std::string_view id) const {
    return _military.IsCardUnlocked(id) && EnoughExpToLevelUp(id) && EnoughMoneyToLevelUp(id);
}

bool UpgradeManager::UpgradeAllowed(std::string_view id) const {
    return _military.GetLevelByID(id) < _config.GetMaxUnitLevel(_config.GetUnitLevelData(id)._quality) - 1;
}

bool UpgradeManager::IsAnyCardRaisable() const {
    return std::ranges::any_of(_military.Cards(), [&](const MilitaryCardData* card) {
        return *card->Unlocked && UpgradeAllowed(card->CardID);
    });
}

bool UpgradeManager::IsAnyCardBelowTop() const {
    return std::ranges::any_of(_military.Cards(), [&](const MilitaryCardData* card) {
        return !*card->Unlocked || UpgradeAllowed(card->CardID);
    });
}

bool UpgradeManager::RequestLevelUp(std::string_view id) {
    if (!CanLevelUp(id) || !UpgradeAllowed(id)) return false;
    pay(GetLevelUpExpCost(id), GetLevelUpGoldCost(id));
    Observable<int>& level = _military.GetCardDataByID(id)->Level;
    level += 1;
    OnLevelUp();
    _messages.Broadcast(MilitaryEvents::UNIT_UPGRADED);
    return true;
}

void UpgradeManager::pay(double experience, double money) {
    _experience.RequestBattleExperience(experience);
    _towns.RequestCurrencyOfAllTowns(SoftCurrency::Money, money);
}
