#pragma once
#include "engine/core/container.hpp"
#include "kingdom_data.hpp"

class BuildingMaterialService;
class ConfigService;
class HardCurrencyService;
class MessagingService;
class ProducerOutputCalculationService;
class ProducerUpgradeService;
class SoftCurrencyService;
class WorkerManagerService;

// Calculates the bonus that towns get from the levels of the towns connected to them.
class TradeCalculationService {
public:
    TradeCalculationService(KingdomData& kingdom, const ConfigService& config,
                            const ProducerOutputCalculationService& output)
        : _kingdom(kingdom), _config(config), _output(output) {}

    float CalculateTradePower(const TownData& startTown) const;
    void Refresh();  // updates all roads, and the bonus of all towns

private:
    KingdomData& _kingdom;
    const ConfigService& _config;
    const ProducerOutputCalculationService& _output;
};

// Raises the level of a town as soon as it has enough Glory, pays the rewards, and updates everything that depends on
// the level.
class TownLevelService : public engine::Hooks {
public:
    // A higher level in a save is damaged, and would hang the rules that count the levels one by one. With the shipped
    // balance no town reaches level 2000, which costs more Glory than a double can hold.
    static constexpr int MaxSavedLevel = 10'000;

    TownLevelService(KingdomData& kingdom, const ConfigService& config, SoftCurrencyService& currencies,
                     HardCurrencyService& diamonds, BuildingMaterialService& material, TradeCalculationService& trade,
                     MessagingService& messages);

    void CheckLevelUp(TownData& town);
    int LevelWithEarnings(const TownData& town) const;  // the level once the town's waiting earnings are paid
    void Found(TownData& town);                         // a new town has level 0
    void SetLevel(TownData& town, int level);           // changes the level without paying rewards
    void CheckTownHallUnlocked(TownData& town) const;
    void CalculateKingdomLevel();

private:
    int levelFor(const TownData& town, double glory) const;
    void onEarned(TownData& town);
    void followLevel(TownData& town);

    KingdomData& _kingdom;
    const ConfigService& _config;
    SoftCurrencyService& _currencies;
    HardCurrencyService& _diamonds;
    BuildingMaterialService& _material;
    TradeCalculationService& _trade;
    MessagingService& _messages;
    bool _isPaying = false;  // true while a new level is being paid, which must not start another check
    engine::Subscription _earnings;
};

// Handles all built towns together, and resets single towns.
class TownService {
public:
    TownService(KingdomData& kingdom, const ConfigService& config, SoftCurrencyService& currencies,
                const ProducerOutputCalculationService& output, ProducerUpgradeService& upgrades,
                TownLevelService& levels, WorkerManagerService& foremen)
        : _kingdom(kingdom),
          _config(config),
          _currencies(currencies),
          _output(output),
          _upgrades(upgrades),
          _levels(levels),
          _foremen(foremen) {}

    double GetCurrencyOfAllTowns(SoftCurrency currency) const;
    // Takes from each town in proportion to what it has.
    bool RequestCurrencyOfAllTowns(SoftCurrency currency, double amount);

    // Rewards are paid as production. A small amount is paid even before the first building earns.
    double GetProductionOfAllTowns(SoftCurrency currency, double seconds) const;
    // Each town gets its own production. The first town gets what is missing to the smallest amount.
    void AddProductionToAllTowns(SoftCurrency currency, double seconds);

    void Reset(TownData& town);  // resets the producers, too

private:
    KingdomData& _kingdom;
    const ConfigService& _config;
    SoftCurrencyService& _currencies;
    const ProducerOutputCalculationService& _output;
    ProducerUpgradeService& _upgrades;
    TownLevelService& _levels;
    WorkerManagerService& _foremen;
};

// Paying from all towns can also take the Money of a town that has no building yet. Such a town earns nothing and could
// never begin, so its start Money is restored whenever the player enters it.
class TownBeginningService : public engine::Hooks {
public:
    TownBeginningService(const ConfigService& config, SoftCurrencyService& currencies, MessagingService& messages);

private:
    void refill(TownData& town) const;

    const ConfigService& _config;
    SoftCurrencyService& _currencies;
    engine::Subscription _arrivals;
};
