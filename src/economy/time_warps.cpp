/*
 * Works out what towns earn in a span of time, pays it at once, and tells how long a town needs to
 * afford a producer's costs. A warp uses one rate per town for its whole length and holds each
 * town's share, which Grant pays without calculating again. SecondsUntilAffordable instead follows
 * the rate as bonuses run out.
 */
#include "time_warps.hpp"

#include "backend/time_sync_service.hpp"
#include "foundation/config/config_service.hpp"
#include "managers.hpp"
#include "producers.hpp"
#include "timed_bonus.hpp"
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

static double missingMoney(const ProducerData& producer) {
    return std::max(0.0, producer.CurrentProducerCosts - producer.DataParent->Currencies.Money);
}

// Adds a second after rounding down, so that the town certainly has enough Money afterwards.
std::optional<TimeWarp> TimeWarpService::UntilAffordable(const ProducerData& producer) const {
    TownData& town = *producer.DataParent;
    // With 95 Money missing at 10 per second this gives floor(9.5) + 1 = 10 seconds. Without
    // income the division gives infinity or NaN, and the result is empty.
    const double seconds = std::floor(missingMoney(producer) / _output.ProductionPerSecond(town).Money) + 1;
    return std::isfinite(seconds) ? std::optional(warpOf({&town}, seconds)) : std::nullopt;
}

double TimeWarpService::SecondsUntilAffordable(const ProducerData& producer) const {
    const TownData& town = *producer.DataParent;
    const engine::DateTime now = _clock.UtcNow();
    engine::DateTime from = now;
    double missing = missingMoney(producer);
    const auto perSecond = [&] {
        return town.BaseProductionPerSecond.Money * _adBonus.ValueAt(from) * _foremen.FactorAt(town, from);
    };
    // Between these two times the rate is constant. With 1000 missing, a base of 10 and a doubled
    // rate for 30 more seconds, 600 is earned by then and the other 400 take 40 seconds, so the
    // result is 70.
    const auto [first, second] = std::minmax({_adBonus.BonusExpirationDate(), town.WorkerManagerData.BonusExpires});
    for (const engine::DateTime end : {first, second}) {
        const double earned = perSecond() * (end - from).TotalSeconds();
        // A bonus that ended earlier would give negative earnings and raise the missing amount.
        if (end <= from) continue;
        if (earned >= missing) break;
        missing -= earned;
        from = end;
    }
    return (from - now).TotalSeconds() + missing / perSecond();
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
