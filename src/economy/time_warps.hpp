#pragma once
#include "kingdom_data.hpp"

class ConfigService;
class ProducerOutputCalculationService;
class ProductionBonusService;
class SoftCurrencyService;
class TimeSyncService;
class WorkerManagerService;

// The earnings of some towns in a given time. They are calculated once, so that the player gets exactly what was shown.
struct TimeWarp {
    double Seconds = 0;
    CurrencyAmounts Total;  // empty if the towns produce nothing; then the warp cannot be bought
    std::vector<std::pair<TownData*, CurrencyAmounts>> Shares;
};

// Pays the production of several hours at once.
class TimeWarpService {
public:
    TimeWarpService(const ConfigService& config, const ProducerOutputCalculationService& output,
                    SoftCurrencyService& currencies, const TimeSyncService& clock,
                    const ProductionBonusService& adBonus, const WorkerManagerService& foremen)
        : _config(config),
          _output(output),
          _currencies(currencies),
          _clock(clock),
          _adBonus(adBonus),
          _foremen(foremen) {}

    double CalculateCurrency(SoftCurrency currency, const TownData& town, double seconds, double factor = 1) const;

    TimeWarp OfTown(TownData& town) const;
    TimeWarp OfRegion(RegionData& region) const;
    // Empty if the producer's town earns no Money.
    std::optional<TimeWarp> UntilAffordable(const ProducerData& producer) const;
    // How long the town really needs to earn the missing Money: its bonuses count as long as they last.
    double SecondsUntilAffordable(const ProducerData& producer) const;

    void Grant(const TimeWarp& warp);

private:
    TimeWarp warpOf(const std::vector<TownData*>& towns, double seconds) const;

    const ConfigService& _config;
    const ProducerOutputCalculationService& _output;
    SoftCurrencyService& _currencies;
    const TimeSyncService& _clock;
    const ProductionBonusService& _adBonus;
    const WorkerManagerService& _foremen;
};
