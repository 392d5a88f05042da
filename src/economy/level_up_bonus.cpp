#include "level_up_bonus.hpp"

#include "foundation/config/config_service.hpp"
#include "foundation/config/town_sections.hpp"
#include "wallets.hpp"

LevelUpBonus LevelUpBonusService::Offer(TownData& town) {
    const int from = town.LevelUpBonusData.LevelOfLastBonus, to = town.Level;
    const double keys = keysOf(town, from, to);
    return {.Town = &town,
            .FromLevel = from,
            .ToLevel = to,
            .DiamondCosts = _config.TownLayoutDiamondsRequired(town, from, to) +
                            keys * _config.TownLayout(town).additionalDiamondsRequiredForKey,
            .Money = _config.TownLayoutMoneyGainedFromBonus(town, from, to),
            .Experience = _config.TownLayoutExperienceGainedFromBonus(town, from, to),
            .Keys = keys};
}

double LevelUpBonusService::keysOf(const TownData& town, int from, int to) {
    std::vector<int>& draws = _draws.ByTown[town.LocationID];
    double keys = 0;
    for (int index = 0; index < to - from; ++index) {
        if (index == std::ssize(draws))
            draws.push_back(int(_config.TownLayoutKeysGainedFromBonus(town, from + 1 + index, _random)));
        keys += draws[index];
    }
    return std::floor(std::min(keys, _config.TownLayout(town).maxKeysGainedInASingleBonus));
}

bool LevelUpBonusService::Claim(const LevelUpBonus& bonus) {
    if (!settle(bonus)) return false;
    _currencies.AddCurrency(*bonus.Town, SoftCurrency::Money, bonus.Money);
    OnClaimed(bonus);
    return true;
}

bool LevelUpBonusService::settle(const LevelUpBonus& bonus) {
    Observable<int>& settled = bonus.Town->LevelUpBonusData.LevelOfLastBonus;
    if (settled != bonus.FromLevel || bonus.ToLevel <= bonus.FromLevel || bonus.ToLevel > *bonus.Town->Level)
        return false;
    std::vector<int>& draws = _draws.ByTown[bonus.Town->LocationID];
    draws.erase(draws.begin(), draws.begin() + std::min<int>(bonus.ToLevel - bonus.FromLevel, draws.size()));
    if (draws.empty()) _draws.ByTown.erase(bonus.Town->LocationID);
    settled = bonus.ToLevel;
    return true;
}
