#pragma once
#include "kingdom_data.hpp"

class ConfigService;
class SoftCurrencyService;

// What the levels that a town has gained since its last bonus are worth, and what that costs.
struct LevelUpBonus {
    TownData* Town = nullptr;
    int FromLevel = 0, ToLevel = 0;
    double DiamondCosts = 0;
    double Money = 0, Experience = 0, Keys = 0;
};

// Offers a bonus for diamonds to a town that has risen.
class LevelUpBonusService {
public:
    LevelUpBonusService(const ConfigService& config, SoftCurrencyService& currencies)
        : _config(config), _currencies(currencies) {}

    bool IsPending(const TownData& town) const { return *town.Level > *town.LevelUpBonusData.LevelOfLastBonus; }
    LevelUpBonus Offer(TownData& town) const;  // its keys are drawn anew by every call
    bool Claim(const LevelUpBonus& bonus);     // not one whose levels have had their bonus

    engine::Event<LevelUpBonus> OnClaimed;  // the Money is paid; listeners grant experience and keys

private:
    static bool settle(const LevelUpBonus& bonus);

    const ConfigService& _config;
    SoftCurrencyService& _currencies;
};
