#pragma once
#include "engine/core/describe.hpp"
#include "engine/records/date_time.hpp"
#include "foundation/observable.hpp"

class ConfigService;
class MessagingService;
class TimeSyncService;

// Something good that runs out.
struct ITimedBonus {
    Observable<engine::DateTime> Expires;  // in UTC
    DESCRIBE(ITimedBonus, (Expires))
};

// Lets a bonus run, and run longer.
class TimedBonusService {
public:
    TimedBonusService(ITimedBonus& bonus, const TimeSyncService& clock) : _clock(clock), _bonus(bonus) {}

    engine::DateTime BonusExpirationDate() const { return _bonus.Expires; }
    double BonusDuration() const;  // the seconds that are left
    bool IsBonusActive() const { return BonusDuration() > 0; }

    engine::Event<ITimedBonus&> OnBonusTimeExtended;

protected:
    void extend(double seconds);  // from its end, or from now if that has passed

    const TimeSyncService& _clock;

private:
    ITimedBonus& _bonus;
};

class ProductionBonus : public ITimedBonus {
public:
    static constexpr auto Version = "ProductionBonus_v1";

    engine::DateTime Day;  // of the last grant
    int Uses = 0;          // on that day

    DESCRIBE(ProductionBonus, (Day, Uses), ITimedBonus)
};

// Makes all towns earn more for some hours, a few times a day: for a video, or for diamonds.
class ProductionBonusService : public TimedBonusService {
public:
    ProductionBonusService(ProductionBonus& bonus, const TimeSyncService& clock, const ConfigService& config,
                           MessagingService& messages)
        : TimedBonusService(bonus, clock), _record(bonus), _config(config), _messages(messages) {}

    double BonusTime() const;  // the seconds of one grant
    double ValueIfBonusActive() const;
    double ValueAt(engine::DateTime utc) const;  // the factor on all production
    double Value() const;

    int RemainingUses() const;
    bool GrantBonus();  // not without a use

private:
    int usesToday() const;

    ProductionBonus& _record;
    const ConfigService& _config;
    MessagingService& _messages;
};
