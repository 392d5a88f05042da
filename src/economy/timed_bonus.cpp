/*
 * Keeps the end of a timed bonus and limits how often a day the production bonus can be granted.
 * GrantBonus checks the remaining uses, updates the record, extends the bonus and then broadcasts
 * the record, so that listeners see the new values.
 */
#include "timed_bonus.hpp"

#include "backend/days.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/config/expression.hpp"
#include "foundation/messaging_service.hpp"
#include "kingdom_data.hpp"

using namespace engine;

double TimedBonusService::BonusDuration() const { return _clock.SecondsUntil(_bonus.Expires); }

void TimedBonusService::extend(double seconds) {
    // With 10 minutes left, a grant of an hour leaves 70 minutes; once the bonus has ended, it
    // leaves 60.
    _bonus.Expires = std::max(_clock.UtcNow(), *_bonus.Expires) + TimeSpan::FromSeconds(seconds);
    OnBonusTimeExtended(_bonus);
}

ProductionBonusService::ProductionBonusService(ProductionBonus& bonus, const TimeSyncService& clock,
                                               const ConfigService& config, MessagingService& messages)
    : TimedBonusService(bonus, clock), _record(bonus), _config(config), _messages(messages) {
    const double usesOfTwoDays = 2 * config.ProductionBonusUsePerDay();  // bonuses of last night may still run
    clock.Limit(bonus.Expires, TimeSpan::FromSeconds(usesOfTwoDays * BonusTime()));
}

double ProductionBonusService::BonusTime() const { return _config.ProductionBonusTime(); }
double ProductionBonusService::ValueIfBonusActive() const { return _config.ProductionBonusValue(); }
double ProductionBonusService::Value() const { return ValueAt(_clock.UtcNow()); }

double ProductionBonusService::ValueAt(DateTime utc) const {
    return utc < BonusExpirationDate() ? ValueIfBonusActive() : _config.ProductionDefaultValue();
}

// The stored count belongs to the stored day, so on a new day it counts as 0 without being changed
// here.
int ProductionBonusService::usesToday() const { return HasNewDayBegun(_clock, _record.Day) ? 0 : _record.Uses; }

int ProductionBonusService::RemainingUses() const {
    return std::max(0, ToWhole(_config.ProductionBonusUsePerDay()) - usesToday());
}

bool ProductionBonusService::GrantBonus() {
    if (RemainingUses() < 1) return false;
    // Must come before Day is set: after 3 uses yesterday this stores 1, but with today already in
    // the record it would store 4.
    _record.Uses = usesToday() + 1;
    if (HasNewDayBegun(_clock, _record.Day)) _record.Day = _clock.Today();
    extend(BonusTime());
    _messages.Broadcast(UserEvents::ProductionBonusExtended, _record);
    return true;
}
