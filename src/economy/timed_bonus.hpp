#pragma once
#include "engine/core/describe.hpp"
#include "engine/records/date_time.hpp"
#include "foundation/observable.hpp"

class ConfigService;
class MessagingService;
class TimeSyncService;

// A bonus that ends at a certain time.
struct ITimedBonus {
    Observable<engine::DateTime> Expires;  // in UTC
    DESCRIBE(ITimedBonus, (Expires))
};

// Starts a bonus, and extends it while it is active.
class TimedBonusService {
public:
    TimedBonusService(ITimedBonus& bonus, const TimeSyncService& clock) : _clock(clock), _bonus(bonus) {}

    engine::DateTime BonusExpirationDate() const { return _bonus.Expires; }
    double BonusDuration() const;  // seconds left
    bool IsBonusActive() const { return BonusDuration() > 0; }

    engine::Event<ITimedBonus&> OnBonusTimeExtended;

protected:
    void extend(double seconds);  // counts from the end of the running bonus, or from now

    const TimeSyncService& _clock;

private:
    ITimedBonus& _bonus;
};

class ProductionBonus : public ITimedBonus {
public:
    static constexpr auto Version = "ProductionBonus_v1";

    engine::DateTime Day;  // the day of the last grant
    int Uses = 0;          // number of grants on that day

    DESCRIBE(ProductionBonus, (Day, Uses), ITimedBonus)
};

// Increases the production of all towns for some hours. The player can start it a few times a day, for a video or for
// diamonds.
class ProductionBonusService : public TimedBonusService {
public:
    ProductionBonusService(ProductionBonus& bonus, const TimeSyncService& clock, const ConfigService& config,
                           MessagingService& messages);

    double BonusTime() const;  // seconds that one grant adds
    double ValueIfBonusActive() const;
    double ValueAt(engine::DateTime utc) const;  // the factor on all production at that time
    double Value() const;

    int RemainingUses() const;
    bool GrantBonus();  // fails if no use is left today

private:
    int usesToday() const;

    ProductionBonus& _record;
    const ConfigService& _config;
    MessagingService& _messages;
};
