#include "server/rate_limiter.hpp"

#include <gtest/gtest.h>

using namespace server;

TEST(ARateLimiter, AllowsSoMuchAtOnceAndThenOnceInEachIntervalAlsoAfterTheClockWasSetBack) {
    constexpr Moment start = 1000 * Day;
    RateLimiter limiter(3, Minute);
    for (const Moment now : {start, start - 5 * Hour, start - 10 * Hour + Minute}) {
        const auto allowed = [&](Moment when) {
            int count = 0;
            for (; count < 10 && !limiter.IsTooFast("anna", when); ++count) limiter.Count("anna", when);
            return count;
        };
        EXPECT_EQ(allowed(now), 3) << now - start;
        EXPECT_EQ(allowed(now + Minute - 1), 0) << now - start;
        EXPECT_EQ(allowed(now + Minute), 1) << now - start;
        EXPECT_EQ(allowed(now + 3 * Minute), 2) << now - start;
    }
}
