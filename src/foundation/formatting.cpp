#include "formatting.hpp"

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>

#include "engine/core/characters.hpp"
#include "text_tools.hpp"

using engine::TimeSpan;

constexpr double daysPerWeek = 7, daysPerYear = 365.2425, daysPerMonth = float(daysPerYear / 12);

static std::string twoDigits(int number) { return engine::TwoDigits(std::abs(number)); }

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
    std::string hours = ToText(span.TotalHours());
    if (const std::size_t point = hours.find('.'); point != hours.npos)
        hours.replace(point, 1, _localizer.Localize("number.point"));
    return Format("{0} {1}", hours, _localizer.Localize("time.hours.short"));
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

static constexpr std::array<std::string_view, 6> dateTokens = {"yyyy", "MM", "dd", "HH", "mm", "ss"};

// Gives the index of the token at the beginning of the pattern.
static std::optional<std::size_t> leadingDateToken(std::string_view pattern) {
    for (std::size_t i = 0; i < dateTokens.size(); ++i)
        if (pattern.starts_with(dateTokens[i])) return i;
    return {};
}

std::string FormatDate(engine::DateTime date, std::string_view pattern) {
    const std::array parts = {date.Year(), date.Month(), date.Day(), date.Hour(), date.Minute(), date.Second()};
    std::string text;
    while (text.size() < pattern.size()) {
        const auto token = leadingDateToken(pattern.substr(text.size()));
        if (token) {
            const std::string digits = std::to_string(parts[*token]);
            text += std::string(dateTokens[*token].size() - digits.size(), '0') + digits;
        } else {
            text += pattern[text.size()];
        }
    }
    return text;
}

std::optional<engine::DateTime> ParseDate(std::string_view text, std::string_view pattern) {
    if (text.size() != pattern.size()) return {};
    std::array parts = {1, 1, 1, 0, 0, 0};
    for (std::size_t at = 0; at < pattern.size();) {
        const auto token = leadingDateToken(pattern.substr(at));
        const std::string piece(text.substr(at, token ? dateTokens[*token].size() : 1));
        const bool fits = token ? piece.find_first_not_of("0123456789") == std::string::npos : text[at] == pattern[at];
        if (!fits) return {};
        if (token) parts[*token] = std::stoi(piece);
        at += piece.size();
    }
    const auto [year, month, day, hour, minute, second] = parts;
    const bool isDay = year >= 1 && (std::chrono::year(year) / month / day).ok();
    if (!isDay || hour > 23 || minute > 59 || second > 59) return {};
    return engine::DateTime(year, month, day, hour, minute, second, engine::DateTime::Local);
}
