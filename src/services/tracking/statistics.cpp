#include "statistics.hpp"

#include "backend/time_sync_service.hpp"
#include "foundation/text_tools.hpp"

template <class T> static T& statisticOf(StatSet& set, const std::string& id) {
    Stat<T>* stat = set.GetStat<T>(id);
    if (!stat) throw std::logic_error("the statistic " + id + " has another type");
    return stat->Value;
}

void VLStatistics::TrackCredits(float amount) {
    float& credits = statisticOf<float>(GameStats(), STAT_CREDITS);
    credits += amount;
    engine::LogInfo(ToText(credits));
}

void VLStatistics::TrackClicks(int amount) {
    int& clicks = statisticOf<int>(GameStats(), STAT_CLICKS);
    clicks += amount;
    engine::LogInfo(ToText(clicks));
}

void VLStatistics::TrackLastSeen() {
    auto& lastSeen = statisticOf<engine::DateTime>(UserStats(), STAT_LASTSEEN);
    lastSeen = _clock.Now();
    engine::LogInfo(lastSeen.ToText());
}
