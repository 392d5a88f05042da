#include "clock.hpp"

#include <cmath>

#include "database.hpp"
#include "engine/records/date_time.hpp"
#include "routes.hpp"

namespace server {

static constexpr double longestLead = 100 * 365 * Day;

Moment Clock::Now() const { return std::floor(engine::DateTime::UtcNow().ToUnixMilliseconds() + lead()); }

void Clock::MoveOn(double milliseconds) {
    const bool isPossible = milliseconds >= 0 && lead() + milliseconds <= longestLead;
    if (!isPossible) throw Refusal("the clock only goes forward, and by a hundred years at most");
    _database.Keep("clock lead", lead() + milliseconds);
}

double Clock::lead() const { return _database.Kept<double>("clock lead").value_or(0); }

}
