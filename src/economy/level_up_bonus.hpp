#pragma once
#include "engine/core/random.hpp"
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

// The keys that were drawn for the levels whose bonus is still open. A level is drawn once.
struct LevelUpKeyDraws {
    static constexpr auto Version = "LevelUpKeyDraws_v1";

    std::map<std::string, std::vector<int>> ByTown;  // by location id; from the level after the last bonus on

    DESCRIBE(LevelUpKeyDraws, (ByTown))
};

// Offers a bonus for diamonds to a town that has risen.
class LevelUpBonusService {
public:
    LevelUpBonusService(const ConfigService& config, SoftCurrencyService& currencies, LevelUpKeyDraws& draws)
        : _config(config), _currencies(currencies), _draws(draws) {}

    bool IsPending(const TownData& town) const { return *town.Level > *town.LevelUpBonusData.LevelOfLastBonus; }
    LevelUpBonus Offer(TownData& town);
    bool Claim(const LevelUpBonus& bonus);  // not one whose levels have had their bonus

    engine::Event<LevelUpBonus> OnClaimed;  // the Money is paid; listeners grant experience and keys

private:
    double keysOf(const TownData& town, int from, int to);
    bool settle(const LevelUpBonus& bonus);

    const ConfigService& _config;
    SoftCurrencyService& _currencies;
    LevelUpKeyDraws& _draws;
    engine::RandomGenerator _random;
};
