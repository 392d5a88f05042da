#pragma once
// How the town's offers put names and numbers into words.
#include <cmath>

#include "economy/kingdom_data.hpp"
#include "foundation/currency_formatting.hpp"
#include "shell/texts/localize.hpp"

inline TextId TownName(const TownData& town) { return {town.Template->NameLocalisationKey}; }

// A text that counts something has a twin for a single one.
inline TextId Counted(const std::string& id, double count) { return {count == 1 ? id + ".one" : id}; }

inline double HoursOf(double seconds) { return seconds / 3600; }

// It reads 00:00:00 only when the time is over.
inline std::string CountdownText(double seconds) {
    return TimeFormattingService::FormatTime(engine::TimeSpan::FromSeconds(std::ceil(seconds)));
}
