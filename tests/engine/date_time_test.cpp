/*
 * Checks that moments and spans of time survive the way to text, to a binary number and between
 * local time and UTC. The fixture sets the time zone of the whole process before each test, since
 * the expected offsets of +01:00 in winter and +02:00 in summer depend on it. Texts that name no
 * real date or span must give an empty result.
 */
#include "engine/records/date_time.hpp"

#include <gmock/gmock.h>

#include "engine/records/record_members.hpp"

using namespace engine;

namespace {

// Uses the local time of a country with summer time.
class Times : public testing::Test {
protected:
    // One hour ahead of UTC, and two from the last Sunday of March to the last Sunday of October.
    Times() { setZone("CET-1CEST,M3.5.0,M10.5.0/3"); }
    ~Times() override { setZone("UTC"); }
    static void setZone(const char* zone) {
        setenv("TZ", zone, 1);
        // The C library takes over a changed TZ for certain only with this call.
        tzset();
    }
};

}

TEST_F(Times, HaveTextsThatReadBack) {
    const std::pair<DateTime, const char*> cases[] = {
        {DateTime(), "0001-01-01T00:00:00.0000000"},
        {DateTime(2019, 5, 1, 12, 0, 0, DateTime::Utc), "2019-05-01T12:00:00.0000000Z"},
        {DateTime(2019, 5, 1, 12, 0, 0, DateTime::Local), "2019-05-01T12:00:00.0000000+02:00"},
        {DateTime(2024, 2, 29, 23, 59, 59, DateTime::Local) + TimeSpan{1}, "2024-02-29T23:59:59.0000001+01:00"},
        {DateTime(INT64_MAX), "9999-12-31T23:59:59.9999999"},
    };
    for (const auto& [time, text] : cases) {
        EXPECT_EQ(time.ToText(), text);
        EXPECT_EQ(DateTime::FromText(text), time);
        // Compared by itself, so that a lost Z or offset is noticed even if the clock reading is
        // right.
        EXPECT_EQ(DateTime::FromText(text)->Kind(), time.Kind());
        EXPECT_EQ(DateTime::FromBinary(time.ToBinary()), time.Kind() == DateTime::None ? time : time.ToUtc());
    }
    EXPECT_EQ(DateTime::FromText("2019-05-01T12:00:00.5-05:00")->ToUtc().ToText(), "2019-05-01T17:00:00.5000000Z");
    for (const char* text : {"", "now", "2019-02-29T00:00:00Z", "2019-05-01T24:00:00", "2019-05-01T12:00:00X",
                             "2019-05-01T12:00:00+99:00", "0000-01-01T00:00:00"})
        EXPECT_FALSE(DateTime::FromText(text)) << text;
}

TEST_F(Times, KeepTheirMomentBetweenLocalAndUtc) {
    const DateTime winter(2019, 1, 1, 0, 30, 0, DateTime::Local);
    EXPECT_EQ(winter.ToUtc(), DateTime(2018, 12, 31, 23, 30));
    EXPECT_EQ(winter.ToUtc().ToLocal(), winter);
    EXPECT_EQ(winter.ToUnixMilliseconds(), 1546299000000);
    EXPECT_EQ(DateTime::FromUnixMilliseconds(1546299000000).ToLocal(), winter);
    EXPECT_EQ(DateTime().ToLocal().ToUtc().Date(), DateTime());
    EXPECT_EQ((winter.Date() + TimeSpan::FromDays(31)).ToText(), "2019-02-01T00:00:00.0000000");
    // The number is 2^62, which marks UTC, plus 636922656000000000 ticks of 100 ns since the year
    // 1.
    EXPECT_EQ(DateTime(2019, 5, 1, 0, 0, 0, DateTime::Utc).ToBinary(), 5248608674427387904);
    EXPECT_LT(std::abs((DateTime::Now() - DateTime::UtcNow().ToLocal()).TotalSeconds()), 1);
}

TEST_F(Times, AreMeasuredInSpans) {
    const std::pair<TimeSpan, const char*> cases[] = {
        {TimeSpan::FromSeconds(3661.5), "01:01:01.5000000"},
        {TimeSpan::FromSeconds(-90), "-00:01:30"},
        {TimeSpan::FromDays(12) + TimeSpan{1}, "12.00:00:00.0000001"},
    };
    for (const auto& [span, text] : cases) {
        EXPECT_EQ(span.ToText(), text);
        EXPECT_EQ(TimeSpan::FromText(text), span);
    }
    EXPECT_EQ(TimeSpan::FromSeconds(0.12345678), TimeSpan::FromMilliseconds(123));
    // -61 minutes are -1 hour and -1 minute: the hours are cut towards zero, where rounding down
    // would give -2.
    EXPECT_EQ(TimeSpan::FromMinutes(-61).Hours(), -1);
    EXPECT_EQ(TimeSpan::FromHours(36).TotalDays(), 1.5);
    // So many days don't fit into the ticks, and the sum must still end up late instead of
    // wrapping round to an early date.
    EXPECT_GT(DateTime() + TimeSpan::FromDays(1e300), DateTime::Now());
    for (const char* text : {"", "1", "1:2", "9999999.00:00:00", "00:00:00x"}) EXPECT_FALSE(TimeSpan::FromText(text));
}
