#pragma once
#include "kingdom_data.hpp"

class ConfigService;
class ProducerOutputCalculationService;
class SoftCurrencyService;

// What some towns would earn in some time. The player gets exactly what he was shown.
struct TimeWarp {
    double Seconds = 0;
    CurrencyAmounts Total;  // empty if nothing is produced: such a warp is not worth an item
    std::vector<std::pair<TownData*, CurrencyAmounts>> Shares;
};

// Pays hours of production at once.
class TimeWarpService {
public:
    TimeWarpService(const ConfigService& config, const ProducerOutputCalculationService& output,
                    SoftCurrencyService& currencies)
        : _config(config), _output(output), _currencies(currencies) {}

    double CalculateCurrency(SoftCurrency currency, const TownData& town, double seconds, double factor = 1) const;

    TimeWarp OfTown(TownData& town) const;
    TimeWarp OfRegion(RegionData& region) const;
    std::optional<TimeWarp> UntilAffordable(const ProducerData& producer) const;  // none if its town earns no Money

    void Grant(const TimeWarp& warp);

private:
    TimeWarp warpOf(const std::vector<TownData*>& towns, double seconds) const;

    const ConfigService& _config;
    const ProducerOutputCalculationService& _output;
    SoftCurrencyService& _currencies;
};
