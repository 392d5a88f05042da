#include "login_throttle.hpp"

#include <algorithm>
#include <cmath>

namespace server {

static constexpr int failuresBeforeBlock = 5;
static constexpr double firstBlock = 10 * Second, longestBlock = Hour;

bool LoginThrottle::IsBlocked(const std::string& userId, Moment now) const {
    const auto found = _accounts.find(userId);
    return found != _accounts.end() && now < found->second.BlockedUntil;
}

void LoginThrottle::CountFailure(const std::string& userId, Moment now) {
    Failures& failures = _accounts[userId];
    const int doublings = ++failures.Count - failuresBeforeBlock;
    if (doublings >= 0) failures.BlockedUntil = now + std::min(firstBlock * std::exp2(doublings), longestBlock);
}

}
