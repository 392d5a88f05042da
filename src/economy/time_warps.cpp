#include "time_warps.hpp"

#include "foundation/config/config_service.hpp"
#include "producers.hpp"
#include "wallets.hpp"

double TimeWarpService::CalculateCurrency(SoftCurrency currency, const TownData& town, double seconds,
                                          double factor) const {
    return (_output.ProductionPerSecond(town) * (seconds * factor))[currency];
}

TimeWarp TimeWarpService::OfTown(TownData& town) const {
    return warpOf({&town}, _config.PowerUpTimeWarpTownDuration());
}

TimeWarp TimeWarpService::OfRegion(RegionData& region) const {
    return warpOf(region.GetTownDatas(), _config.PowerUpTimeWarpRegionDuration());
}

// Adds a second after rounding down, so that the town certainly has enough Money afterwards.
std::optional<TimeWarp> TimeWarpService::UntilAffordable(const ProducerData& producer) const {
    TownData& town = *producer.DataParent;
    const double missing = std::max(0.0, producer.CurrentProducerCosts - town.Currencies.Money);
    const double seconds = std::floor(missing / _output.ProductionPerSecond(town).Money) + 1;
    return std::isfinite(seconds) ? std::optional(warpOf({&town}, seconds)) : std::nullopt;
}

TimeWarp TimeWarpService::warpOf(const std::vector<TownData*>& towns, double seconds) const {
    TimeWarp warp;
    warp.Seconds = seconds;
    for (TownData* town : towns)
        warp.Total += warp.Shares.emplace_back(town, _output.ProductionPerSecond(*town) * seconds).second;
    return warp;
}

void TimeWarpService::Grant(const TimeWarp& warp) {
    for (const auto& [town, share] : warp.Shares) _currencies.AddCurrencies(*town, share);
}
