#pragma once
#include <map>
#include <string>

#include "clock.hpp"

namespace server {

// Limits how often somebody does something: so many times at once, and from then on once in each interval.
class RateLimiter {
public:
    RateLimiter(int atOnce, double interval) : _interval(interval), _mostAhead((atOnce - 1) * interval) {}

    bool IsTooFast(const std::string& who, Moment now) const;
    void Check(const std::string& who, Moment now) const;  // throws a Refusal if it is too fast
    // Call it last, because the database repeats work that another program has disturbed.
    void Count(const std::string& who, Moment now);
    void Forget(const std::string& who) { _dueTimes.erase(who); }

private:
    Moment beginning(Moment due, Moment now) const;  // of the next interval

    const double _interval, _mostAhead;
    std::map<std::string, Moment> _dueTimes;  // when each caller has waited an interval for each counted request
};

}
