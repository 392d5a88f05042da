#include "formatting.hpp"

#include <cmath>

#include "text_tools.hpp"

using engine::TimeSpan;

constexpr double daysPerWeek = 7, daysPerYear = 365.2425, daysPerMonth = float(daysPerYear / 12);

static std::string twoDigits(int number) {
    return (std::abs(number) < 10 ? "0" : "") + std::to_string(std::abs(number));
}

std::string TimeFormattingService::FormatTime(TimeSpan span, bool forceHourDigits) {
    std::string text = span.Ticks < 0 ? "-" : "";
    if (span.Days() != 0) text += twoDigits(span.Days()) + ':';
    if (span.Hours() != 0 || forceHourDigits) text += twoDigits(span.Hours()) + ':';
    return text + twoDigits(span.Minutes()) + ':' + twoDigits(span.Seconds());
}

std::string TimeFormattingService::FormatTime(float seconds, bool forceHourDigits) const {
    const TimeSpan span = TimeSpan::FromSeconds(seconds);
    if (span.TotalDays() <= daysPerWeek) return FormatTime(span, forceHourDigits);
    return Format("> {0} {1}", span.Days(), _localizer.Localize("time.days"));
}

std::string TimeFormattingService::FormatTimeToHours(TimeSpan span) const {
    return Format("{0} {1}", span.TotalHours(), _localizer.Localize("time.hours.short"));
}

std::string TimeFormattingService::FormatTimeToHours(float seconds) const {
    return FormatTimeToHours(TimeSpan::FromSeconds(seconds));
}

int TimeFormattingService::ToDays(float seconds) { return int(std::floor(seconds / 86400)); }

TimeFormattingService::DateTimeUnit TimeFormattingService::GetLargestDateTimeUnit(TimeSpan span) {
    auto unit = DateTimeUnit::Year;
    while (unit != DateTimeUnit::Undefined && GetSimplifiedTimeSpan(span, unit) < 1) unit = DateTimeUnit(int(unit) - 1);
    return unit;
}

double TimeFormattingService::GetSimplifiedTimeSpan(TimeSpan span, DateTimeUnit unit) {
    const double days = span.TotalDays();
    const double byUnit[] = {span.TotalSeconds(), span.TotalMilliseconds(), span.TotalSeconds(),
                             span.TotalMinutes(), span.TotalHours(),        days,
                             days / daysPerWeek,  days / daysPerMonth,      days / daysPerYear};
    return std::floor(byUnit[int(unit)]);
}
