#pragma once
#include <map>
#include <memory>
#include <string>

class TimeSyncService;

struct StatBase {
    virtual ~StatBase() = default;
};
template <class T> struct Stat : StatBase { T Value{}; };

// Values of any type by their ids.
class StatSet {
public:
    // A missing one is made. None if the id holds another type.
    template <class T> Stat<T>* GetStat(const std::string& id) {
        std::unique_ptr<StatBase>& stat = _stats[id];
        if (!stat) stat = std::make_unique<Stat<T>>();
        return dynamic_cast<Stat<T>*>(stat.get());
    }

private:
    std::map<std::string, std::unique_ptr<StatBase>> _stats;
};

// Sets of values by their ids. Nothing of it is saved.
class Statistics {
public:
    StatSet& GetStatSet(const std::string& id) { return _sets[id]; }
    template <class T> Stat<T>* GetStat(const std::string& setId, const std::string& statId) {
        return GetStatSet(setId).GetStat<T>(statId);
    }

private:
    std::map<std::string, StatSet> _sets;
};

// Counts clicks and credits, and remembers when the player was last seen.
class VLStatistics : public Statistics {
public:
    static constexpr auto STATSET_USER = "statset_user";
    static constexpr auto STATSET_GAME = "statset_game";
    static constexpr auto STAT_CREDITS = "stat_credits";
    static constexpr auto STAT_CLICKS = "stat_clicks";
    static constexpr auto STAT_LASTSEEN = "stat_lastSeen";

    explicit VLStatistics(const TimeSyncService& clock) : _clock(clock) {}

    StatSet& UserStats() { return GetStatSet(STATSET_USER); }
    StatSet& GameStats() { return GetStatSet(STATSET_GAME); }
    void TrackCredits(float amount);
    void TrackClicks(int amount);
    void TrackLastSeen();

private:
    const TimeSyncService& _clock;
};
