#pragma once
#include <vector>

#include "engine/core/describe.hpp"
#include "engine/records/date_time.hpp"

// Translates a text id into the player's language.
class ILocalizer {
public:
    virtual ~ILocalizer() = default;
    virtual std::string Localize(const std::string& id) const = 0;
};

// Gives all countdowns and durations of the game the same form.
class TimeFormattingService {
public:
    enum class DateTimeUnit { Undefined, Millisecond, Second, Minute, Hour, Day, Week, Month, Year };

    explicit TimeFormattingService(const ILocalizer& localizer) : _localizer(localizer) {}

    static std::string FormatTime(engine::TimeSpan span, bool forceHourDigits = true);  // [-][DD:][HH:]MM:SS
    // Formats the time like the method above, but a long time as "> 8 days".
    std::string FormatTime(float seconds, bool forceHourDigits = true) const;
    std::string FormatTimeToHours(engine::TimeSpan span) const;  // "1.5 h"
    std::string FormatTimeToHours(float seconds) const;

    static int ToDays(float seconds);
    // The largest unit of which the span holds at least one.
    static DateTimeUnit GetLargestDateTimeUnit(engine::TimeSpan span);
    static double GetSimplifiedTimeSpan(engine::TimeSpan span, DateTimeUnit unit);

private:
    const ILocalizer& _localizer;
};

// Dates in digits. In a pattern, dd, MM, yyyy, HH, mm and ss stand for the parts of the date; other characters are
// copied.
inline constexpr auto DatePattern = "dd.MM.yyyy";
std::string FormatDate(engine::DateTime date, std::string_view pattern = DatePattern);
// Parses a local time. The result is empty unless the whole text fits the pattern and the date exists.
std::optional<engine::DateTime> ParseDate(std::string_view text, std::string_view pattern = DatePattern);

struct EnumFormattingService {
    static std::vector<std::string> EnumIEnumerableToStringList(const auto& values) {
        std::vector<std::string> names;
        for (const auto value : values) names.push_back(engine::NameOf(value));
        return names;
    }
};
