/*
 * Keeps one saved counter for each kind of use and turns it into a balance: the VIP allowance
 * minus today's uses. Both the uses left and the price of the next one derive from that balance.
 * Every access goes through GetUseDataOf, which first resets outdated counters, so a result never
 * rests on yesterday's number.
 */
#include "daily_uses.hpp"

#include <ranges>

#include "backend/days.hpp"
#include "counts.hpp"
#include "foundation/config/config_service.hpp"
#include "membership.hpp"

DailyUseService::DailyUseService(ManagerUseDatasRepository& repository, const VIPService& vip,
                                 const ConfigService& config, const TimeSyncService& clock)
    : _counters(repository.Data()), _vip(vip), _config(config), _clock(clock) {}

ManagerUseData& DailyUseService::GetUseDataOf(UsageType usage) {
    // The entry is created before followDate runs, so that a new counter is checked too. The
    // reference stays valid, as a map does not move its entries.
    ManagerUseData& counter = _counters[engine::NameOf(usage)];
    followDate();
    return counter;
}

int DailyUseService::UsesLeft(UsageType usage) { return std::max(balanceOf(usage), 0); }

double DailyUseService::CostsOfNextUse(UsageType usage) {
    const int balance = balanceOf(usage);
    // With 3 uses allowed and 5 counted the balance is -2, and the configuration is asked for the
    // costs at 2. The first use beyond the allowance asks at 0.
    return balance > 0 ? 0 : std::max(std::floor(_config.ManagerUsesCosts(-balance)), 0.0);
}

void DailyUseService::CountUse(UsageType usage) { AddTo(GetUseDataOf(usage).Uses, 1); }

void DailyUseService::RefundUse(UsageType usage) { AddTo(GetUseDataOf(usage).Uses, -1); }

int DailyUseService::balanceOf(UsageType usage) { return _vip.GetUses(usage) - *GetUseDataOf(usage).Uses; }

void DailyUseService::followDate() {
    for (ManagerUseData& counter : _counters | std::views::values) {
        if (!HasNewDayBegun(_clock, counter.LastUse)) continue;
        // The day is set before the count, so that an observer of Uses that reads the counter
        // again finds it up to date.
        counter.LastUse = _clock.Today();
        counter.Uses = 0;
    }
}
