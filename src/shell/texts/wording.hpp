#pragma once
// Converts counts and times to texts.
#include <cmath>

#include "localizer.hpp"

// A text with a count has a second version for exactly one, whose id ends in ".one".
inline TextId Counted(const std::string& id, double count) { return {count == 1 ? id + ".one" : id}; }

inline double HoursOf(double seconds) { return seconds / 3600; }

// Rounds up, so that 00:00:00 appears only when the time is over.
inline std::string CountdownText(double seconds) {
    return TimeFormattingService::FormatTime(engine::TimeSpan::FromSeconds(std::ceil(seconds)));
}
