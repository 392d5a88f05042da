#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>

namespace engine {

struct Json;
class JsonReader;
class JsonWriter;

// A length of time, in steps of 100 nanoseconds.
struct TimeSpan {
    std::int64_t Ticks = 0;

    static TimeSpan FromMilliseconds(double milliseconds);  // this and the next ones round to a millisecond
    static TimeSpan FromSeconds(double seconds) { return FromMilliseconds(seconds * 1000); }
    static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static TimeSpan FromHours(double hours) { return FromMinutes(hours * 60); }
    static TimeSpan FromDays(double days) { return FromHours(days * 24); }

    // The parts of the time span. All have its sign.
    int Days() const { return int(TotalDays()); }
    int Hours() const { return int(Ticks / 36'000'000'000 % 24); }
    int Minutes() const { return int(Ticks / 600'000'000 % 60); }
    int Seconds() const { return int(Ticks / 10'000'000 % 60); }

    double TotalDays() const { return TotalHours() / 24; }
    double TotalHours() const { return TotalMinutes() / 60; }
    double TotalMinutes() const { return TotalSeconds() / 60; }
    double TotalSeconds() const { return double(Ticks) / 10'000'000; }
    double TotalMilliseconds() const { return double(Ticks) / 10'000; }

    std::string ToText() const;  // -1.02:03:04.5000000
    static std::optional<TimeSpan> FromText(const std::string& text);

    auto operator<=>(const TimeSpan&) const = default;
    TimeSpan operator-() const { return {-Ticks}; }
    TimeSpan operator+(TimeSpan other) const { return {Ticks + other.Ticks}; }
    TimeSpan operator-(TimeSpan other) const { return {Ticks - other.Ticks}; }
};

// A moment between the years 1 and 9999. Its kind tells whether it is UTC, local time, or neither.
class DateTime {
public:
    enum Kinds { None, Utc, Local };

    DateTime() = default;
    explicit DateTime(std::int64_t ticks, Kinds kind = None);  // ticks since the start of the year 1
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, Kinds kind = None);

    static DateTime Now();  // local time, by the clock of the device
    static DateTime UtcNow();
    static DateTime FromUnixMilliseconds(double milliseconds);
    double ToUnixMilliseconds() const;
    static DateTime FromBinary(std::int64_t binary);
    std::int64_t ToBinary() const;

    std::int64_t Ticks() const { return _ticks; }
    Kinds Kind() const { return _kind; }
    DateTime ToUtc() const;    // a time without a kind counts as local
    DateTime ToLocal() const;  // a time without a kind counts as UTC

    // The beginning of the same day, without a kind.
    DateTime Date() const { return DateTime(_ticks - _ticks % TimeSpan::FromDays(1).Ticks); }
    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    TimeSpan TimeOfDay() const { return *this - Date(); }

    std::string ToText() const;  // 2019-05-01T12:00:00.0000000Z; local ones with +02:00 instead of Z
    static std::optional<DateTime> FromText(const std::string& text);

    // Comparisons ignore the kinds.
    auto operator<=>(const DateTime& other) const { return _ticks <=> other._ticks; }
    bool operator==(const DateTime& other) const { return _ticks == other._ticks; }
    DateTime operator+(TimeSpan span) const { return DateTime(_ticks + span.Ticks, _kind); }
    DateTime operator-(TimeSpan span) const { return DateTime(_ticks - span.Ticks, _kind); }
    TimeSpan operator-(const DateTime& other) const { return {_ticks - other._ticks}; }

private:
    std::int64_t _ticks = 0;
    Kinds _kind = None;
};

void Write(JsonWriter& writer, TimeSpan value);
void Write(JsonWriter& writer, const DateTime& value);
bool Read(JsonReader& reader, const Json& json, TimeSpan& target);
bool Read(JsonReader& reader, const Json& json, DateTime& target);

}
