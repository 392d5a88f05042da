#pragma once
// The advantages of paying players: VIP points allow more uses a day, and premium time replaces watching films.
#include "economy/timed_bonus.hpp"
#include "foundation/config/kinds.hpp"

struct VIP {
    static constexpr auto Version = "VIP_v1";

    Observable<int> points;

    DESCRIBE(VIP, (points))
};

// Calculates the VIP level, and what it allows.
class VIPService {
public:
    VIPService(VIP& vip, const ConfigService& config) : Points(vip.points), _config(config) {}

    Observable<int>& Points;
    void AddPoints(int points);

    int Level() const { return GetLevelForPoints(Points); }
    int GetLevelForPoints(int points) const;
    int GetUses(UsageType usage) const { return GetUses(usage, Level()); }
    int GetUses(UsageType usage, int level) const;
    bool CanRaiseUses(UsageType usage) const;  // whether a higher level allows more

private:
    const ConfigService& _config;
};

struct PremiumTime : ITimedBonus {
    static constexpr auto Version = "PremiumTime_v1";

    DESCRIBE(PremiumTime, (), ITimedBonus)
};

// While premium time runs, the player gets the bonus of every film without watching it.
class PremiumTimeService : public TimedBonusService {
public:
    PremiumTimeService(PremiumTime& premium, const TimeSyncService& clock) : TimedBonusService(premium, clock) {}

    void GrantBonus(double seconds);
    void GrantForever();
    bool IsForever() const;
};
