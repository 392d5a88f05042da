#include "date_time.hpp"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>

#include "record_members.hpp"

namespace engine {

static constexpr std::int64_t second = 10'000'000;
static constexpr std::int64_t day = second * 3600 * 24;
static constexpr int daysToUnix = 719'162;  // days from the start of the year 1 to that of 1970
static constexpr std::int64_t unixStart = daysToUnix * day;
static constexpr std::int64_t latest = 3'652'059 * day - 1;
static constexpr std::int64_t utcMark = std::int64_t(1) << 62;

TimeSpan TimeSpan::FromMilliseconds(double milliseconds) {
    constexpr std::int64_t longestWhole = latest / 10'000;
    constexpr double longest = longestWhole;
    return {std::isnan(milliseconds) ? 0 : std::llround(std::clamp(milliseconds, -longest, longest)) * 10'000};
}

// Reads a fraction of a second like ".1234567", if the text begins with one, and moves `text` behind it.
static std::int64_t takeFraction(const char*& text) {
    if (*text != '.') return 0;
    std::int64_t ticks = 0;
    for (std::int64_t digit = second / 10; std::isdigit(*++text); digit /= 10) ticks += (*text - '0') * digit;
    return ticks;
}

static bool isTimeOfDay(int hours, int minutes, int seconds) {
    const auto isWithin = [](int value, int limit) { return value >= 0 && value < limit; };
    return isWithin(hours, 24) && isWithin(minutes, 60) && isWithin(seconds, 60);
}

static std::string format(const char* pattern, auto... values) {
    char text[64];
    return {text, std::size_t(std::snprintf(text, sizeof text, pattern, values...))};
}

std::string TimeSpan::ToText() const {
    if (Ticks < 0) return '-' + (-*this).ToText();
    const std::string days = Days() ? std::to_string(Days()) + '.' : "";
    const std::string fraction = Ticks % second ? format(".%07lld", static_cast<long long>(Ticks % second)) : "";
    return days + format("%02d:%02d:%02d", Hours(), Minutes(), Seconds()) + fraction;
}

std::optional<TimeSpan> TimeSpan::FromText(const std::string& text) {
    const char* rest = text.c_str() + text.starts_with('-');
    int days = 0, hours, minutes, seconds, length = 0;
    if (std::sscanf(rest, "%7d.%2d:%2d:%2d%n", &days, &hours, &minutes, &seconds, &length) < 4) days = 0;
    if (!length && std::sscanf(rest, "%2d:%2d:%2d%n", &hours, &minutes, &seconds, &length) < 3) return {};
    rest += length;
    const std::int64_t ticks = days * day + (hours * 3600 + minutes * 60 + seconds) * second + takeFraction(rest);
    if (*rest || ticks > latest || !isTimeOfDay(hours, minutes, seconds)) return {};
    return TimeSpan{text.starts_with('-') ? -ticks : ticks};
}

DateTime::DateTime(std::int64_t ticks, Kinds kind) : _ticks(std::clamp<std::int64_t>(ticks, 0, latest)), _kind(kind) {}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, Kinds kind) : _kind(kind) {
    using namespace std::chrono;
    const sys_days date = std::chrono::year(year) / month / day;
    const seconds time = date.time_since_epoch() + hours(hour) + minutes(minute) + seconds(second);
    *this = DateTime(unixStart + time.count() * engine::second, kind);
}

static std::chrono::year_month_day dateOf(std::int64_t ticks) {
    return std::chrono::sys_days(std::chrono::days(ticks / day - daysToUnix));
}
int DateTime::Year() const { return int(dateOf(_ticks).year()); }
int DateTime::Month() const { return int(unsigned(dateOf(_ticks).month())); }
int DateTime::Day() const { return int(unsigned(dateOf(_ticks).day())); }

DateTime DateTime::UtcNow() {
    const std::chrono::nanoseconds now = std::chrono::system_clock::now().time_since_epoch();
    return DateTime(unixStart + now.count() / 100, Utc);
}
DateTime DateTime::Now() { return UtcNow().ToLocal(); }

DateTime DateTime::FromUnixMilliseconds(double milliseconds) {
    return DateTime(unixStart, Utc) + TimeSpan::FromMilliseconds(milliseconds);
}
double DateTime::ToUnixMilliseconds() const { return TimeSpan{ToUtc()._ticks - unixStart}.TotalMilliseconds(); }

std::int64_t DateTime::ToBinary() const { return _kind == None ? _ticks : ToUtc()._ticks | utcMark; }
DateTime DateTime::FromBinary(std::int64_t binary) {
    return DateTime(binary & (utcMark - 1), binary & utcMark ? Utc : None);
}

// How far the local clock is ahead of UTC at this moment.
static TimeSpan offsetAt(const DateTime& utc) {
    const std::time_t moment = (utc.Ticks() - unixStart) / second;
    std::tm local{};
    localtime_r(&moment, &local);
    return {local.tm_gmtoff * second};
}

DateTime DateTime::ToLocal() const {
    return _kind == Local ? *this : DateTime((*this + offsetAt(*this))._ticks, Local);
}

DateTime DateTime::ToUtc() const {
    if (_kind == Utc) return *this;
    std::tm local{};
    local.tm_year = Year() - 1900;
    local.tm_mon = Month() - 1;
    local.tm_mday = Day();
    local.tm_hour = Hour();
    local.tm_min = Minute();
    local.tm_sec = Second();
    local.tm_isdst = -1;
    return DateTime(unixStart + std::mktime(&local) * second + _ticks % second, Utc);
}

std::string DateTime::ToText() const {
    const std::string text = format("%04d-%02d-%02dT%02d:%02d:%02d.%07lld", Year(), Month(), Day(), Hour(), Minute(),
                                    Second(), static_cast<long long>(_ticks % second));
    if (_kind == None) return text;
    if (_kind == Utc) return text + 'Z';
    const int minutes = int((*this - ToUtc()).TotalMinutes());
    return text + format("%c%02d:%02d", minutes < 0 ? '-' : '+', std::abs(minutes) / 60, std::abs(minutes) % 60);
}

std::optional<DateTime> DateTime::FromText(const std::string& text) {
    int year, month, day, hour, minute, second, length = 0;
    std::sscanf(text.c_str(), "%4d-%2d-%2dT%2d:%2d:%2d%n", &year, &month, &day, &hour, &minute, &second, &length);
    if (!length || year < 1 || !(std::chrono::year(year) / month / day).ok()) return {};
    if (!isTimeOfDay(hour, minute, second)) return {};

    const char* rest = text.c_str() + length;
    const TimeSpan fraction{takeFraction(rest)};
    const DateTime time = DateTime(year, month, day, hour, minute, second) + fraction;
    const std::string zone = rest;
    if (zone.empty()) return time;
    if (zone == "Z") return DateTime(time._ticks, Utc);
    const std::optional<TimeSpan> offset = TimeSpan::FromText(zone.substr(1) + ":00");
    if (!offset || (zone[0] != '+' && zone[0] != '-')) return {};
    return DateTime((zone[0] == '+' ? time - *offset : time + *offset)._ticks, Utc).ToLocal();
}

void Write(JsonWriter& writer, TimeSpan value) { writer.String(value.ToText()); }
void Write(JsonWriter& writer, const DateTime& value) { writer.String(value.ToText()); }

template <class Time> static bool readTime(JsonReader& reader, const Json& json, Time& target) {
    const std::optional<Time> time = Time::FromText(json.Text);
    if (!time) return reader.Fail("a time is needed");
    target = *time;
    return true;
}
bool Read(JsonReader& reader, const Json& json, TimeSpan& target) { return readTime(reader, json, target); }
bool Read(JsonReader& reader, const Json& json, DateTime& target) { return readTime(reader, json, target); }

template struct RecordText<DateTime>;

}
