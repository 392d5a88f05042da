#include "rate_limiter.hpp"

#include <algorithm>

#include "routes.hpp"

namespace server {

// A time further ahead than counting leads comes from before the clock was set back, and does not count.
Moment RateLimiter::beginning(Moment due, Moment now) const {
    return due > now + _mostAhead + _interval ? now : std::max(due, now);
}

bool RateLimiter::IsTooFast(const std::string& who, Moment now) const {
    const auto found = _dueTimes.find(who);
    return found != _dueTimes.end() && beginning(found->second, now) > now + _mostAhead;
}

void RateLimiter::Count(const std::string& who, Moment now) {
    constexpr std::size_t many = 10'000;
    if (_dueTimes.size() > many)
        std::erase_if(_dueTimes, [&](const auto& each) { return beginning(each.second, now) == now; });
    Moment& due = _dueTimes[who];
    due = beginning(due, now) + _interval;
}

void RateLimiter::Check(const std::string& who, Moment now) const {
    if (IsTooFast(who, now)) throw Refusal("this is too often; try again later", 429);
}

}
