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

// Lets towns profit from the levels of their neighbours.
class TradeCalculationService {
public:
    TradeCalculationService(KingdomData& kingdom, const ConfigService& config,
                            const ProducerOutputCalculationService& output)
        : _kingdom(kingdom), _config(config), _output(output) {}

    float CalculateTradePower(const TownData& startTown) const;
    void Refresh();  // all roads, and the bonus of all towns

private:
    KingdomData& _kingdom;
    const ConfigService& _config;
    const ProducerOutputCalculationService& _output;
};

// Raises a town as soon as it has the Glory, pays for that, and sees to all that hangs on a town's level.
class TownLevelService : public engine::Hooks {
public:
    TownLevelService(KingdomData& kingdom, const ConfigService& config, SoftCurrencyService& currencies,
                     HardCurrencyService& diamonds, BuildingMaterialService& material, TradeCalculationService& trade,
                     MessagingService& messages);

    void CheckLevelUp(TownData& town);
    void SetLevel(TownData& town, int level);  // pays nothing
    void CheckTownHallUnlocked(TownData& town) const;
    void CalculateKingdomLevel();

private:
    void onEarned(TownData& town);
    void followLevel(TownData& town);

    KingdomData& _kingdom;
    const ConfigService& _config;
    SoftCurrencyService& _currencies;
    HardCurrencyService& _diamonds;
    BuildingMaterialService& _material;
    TradeCalculationService& _trade;
    MessagingService& _messages;
    bool _isPaying = false;  // the Money for a new level is earned, too, and must not begin another check
    engine::Subscription _earnings;
};

// Deals with all built towns as with one, and lets a town begin anew.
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
    bool RequestCurrencyOfAllTowns(SoftCurrency currency, double amount);  // from each in proportion to its stock

    double GetProductionOfAllTowns(SoftCurrency currency, double seconds) const;
    void AddProductionToAllTowns(SoftCurrency currency, double seconds);  // to each its own

    void Reset(TownData& town);  // with its producers

private:
    KingdomData& _kingdom;
    const ConfigService& _config;
    SoftCurrencyService& _currencies;
    const ProducerOutputCalculationService& _output;
    ProducerUpgradeService& _upgrades;
    TownLevelService& _levels;
    WorkerManagerService& _foremen;
};

// What is paid from all towns also comes from one that has no building yet. It earns nothing, so it could never begin.
// Whoever enters it finds its start Money again.
class TownBeginningService : public engine::Hooks {
public:
    TownBeginningService(const ConfigService& config, SoftCurrencyService& currencies, MessagingService& messages);

private:
    void refill(TownData& town) const;

    const ConfigService& _config;
    SoftCurrencyService& _currencies;
    engine::Subscription _arrivals;
};
