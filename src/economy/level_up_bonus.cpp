#include "level_up_bonus.hpp"

#include "foundation/config/config_service.hpp"
#include "wallets.hpp"

LevelUpBonus LevelUpBonusService::Offer(TownData& town) const {
    const int from = town.LevelUpBonusData.LevelOfLastBonus, to = town.Level;
    const double keys = std::floor(_config.TownLayoutKeysGainedFromBonus(town, from, to));
    return {.Town = &town,
            .FromLevel = from,
            .ToLevel = to,
            .DiamondCosts = _config.TownLayoutDiamondsRequired(town, from, to) +
                            keys * _config.TownLayout(town).additionalDiamondsRequiredForKey,
            .Money = _config.TownLayoutMoneyGainedFromBonus(town, from, to),
            .Experience = _config.TownLayoutExperienceGainedFromBonus(town, from, to),
            .Keys = keys};
}

bool LevelUpBonusService::Claim(const LevelUpBonus& bonus) {
    if (!settle(bonus)) return false;
    _currencies.AddCurrency(*bonus.Town, SoftCurrency::Money, bonus.Money);
    OnClaimed.Notify(typeid(*this), bonus);
    return true;
}

bool LevelUpBonusService::settle(const LevelUpBonus& bonus) {
    Observable<int>& settled = bonus.Town->LevelUpBonusData.LevelOfLastBonus;
    if (settled != bonus.FromLevel || bonus.ToLevel <= bonus.FromLevel || bonus.ToLevel > *bonus.Town->Level)
        return false;
    settled.Announce(bonus.ToLevel);
    return true;
}
