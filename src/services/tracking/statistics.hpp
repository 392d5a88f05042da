#pragma once
#include <map>
#include <memory>
#include <string>

class TimeSyncService;

struct StatBase {
    virtual ~StatBase() = default;
};
template <class T> struct Stat : StatBase {
    T Value{};
};

// Values of different types, each with an id.
class StatSet {
public:
    // Creates the value if it is missing. Returns null if the id has a value of another type.
    template <class T> Stat<T>* GetStat(const std::string& id) {
        std::unique_ptr<StatBase>& stat = _stats[id];
        if (!stat) stat = std::make_unique<Stat<T>>();
        return dynamic_cast<Stat<T>*>(stat.get());
    }

private:
    std::map<std::string, std::unique_ptr<StatBase>> _stats;
};

// Sets of values, each with an id. They are not saved.
class Statistics {
public:
    StatSet& GetStatSet(const std::string& id) { return _sets[id]; }
    template <class T> Stat<T>* GetStat(const std::string& setId, const std::string& statId) {
        return GetStatSet(setId).GetStat<T>(statId);
    }

private:
    std::map<std::string, StatSet> _sets;
};

// Counts clicks and credits, and stores when the player was last active.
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
