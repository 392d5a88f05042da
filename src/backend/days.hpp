#pragma once
#include "time_sync_service.hpp"

// Whether a new day has begun for the player since `day`, a former Today. A journey to a time zone where it is still
// the day before begins no new day. Two time zones are at most two dates apart, so a day that lies further ahead comes
// from a wrong clock.
inline bool HasNewDayBegun(const TimeSyncService& clock, engine::DateTime day) {
    return day < clock.Today() || day > clock.Today() + engine::TimeSpan::FromDays(2);
}
