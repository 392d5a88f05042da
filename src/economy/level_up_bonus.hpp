#pragma once
#include "engine/core/random.hpp"
#include "kingdom_data.hpp"

class ConfigService;
class SoftCurrencyService;

// A bonus for all levels that a town has gained since its last bonus, and its price.
struct LevelUpBonus {
    TownData* Town = nullptr;
    int FromLevel = 0, ToLevel = 0;
    double DiamondCosts = 0;
    double Money = 0, Experience = 0, Keys = 0;
};

// The random numbers of keys for levels whose bonus was not bought yet. They are stored, so that the player cannot draw
// again.
struct LevelUpKeyDraws {
    static constexpr auto Version = "LevelUpKeyDraws_v1";

    // By location id; one number per level, beginning after the level of the last bonus.
    std::map<std::string, std::vector<int>> ByTown;

    DESCRIBE(LevelUpKeyDraws, (ByTown))
};

// Sells a bonus for diamonds after a town has reached new levels.
class LevelUpBonusService {
public:
    LevelUpBonusService(const ConfigService& config, SoftCurrencyService& currencies, LevelUpKeyDraws& draws)
        : _config(config), _currencies(currencies), _draws(draws) {}

    bool IsPending(const TownData& town) const { return *town.Level > *town.LevelUpBonusData.LevelOfLastBonus; }
    LevelUpBonus Offer(TownData& town);
    bool Claim(const LevelUpBonus& bonus);  // fails if the bonus for these levels was bought already

    engine::Event<LevelUpBonus> OnClaimed;  // raised after the Money is paid; listeners grant experience and keys

private:
    double keysOf(const TownData& town, int from, int to);
    bool settle(const LevelUpBonus& bonus);

    const ConfigService& _config;
    SoftCurrencyService& _currencies;
    LevelUpKeyDraws& _draws;
    engine::RandomGenerator _random;
};
