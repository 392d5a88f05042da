#pragma once
// How counts and times are put into words.
#include <cmath>

#include "localizer.hpp"

// A text that counts something has a twin for a single one.
inline TextId Counted(const std::string& id, double count) { return {count == 1 ? id + ".one" : id}; }

inline double HoursOf(double seconds) { return seconds / 3600; }

// It reads 00:00:00 only when the time is over.
inline std::string CountdownText(double seconds) {
    return TimeFormattingService::FormatTime(engine::TimeSpan::FromSeconds(std::ceil(seconds)));
}
