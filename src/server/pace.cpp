#include "pace.hpp"

#include <algorithm>

#include "routes.hpp"

namespace server {

bool Pace::IsTooFast(const std::string& who, Moment now) const {
    const auto found = _dueTimes.find(who);
    return found != _dueTimes.end() && found->second > now + _mostAhead;
}

void Pace::Count(const std::string& who, Moment now) {
    constexpr std::size_t many = 10'000;
    if (_dueTimes.size() > many) std::erase_if(_dueTimes, [&](const auto& each) { return each.second <= now; });
    Moment& due = _dueTimes[who];
    due = std::max(due, now) + _interval;
}

void Pace::Take(const std::string& who, Moment now) {
    if (IsTooFast(who, now)) throw Refusal("this is too often; try again later", 429);
    Count(who, now);
}

}
