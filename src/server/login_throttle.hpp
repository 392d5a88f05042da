#pragma once
#include <map>
#include <string>

#include "clock.hpp"

namespace server {

// Makes guessing a PIN slow: after a few failures an account is blocked, for twice as long after each further one.
class LoginThrottle {
public:
    bool IsBlocked(const std::string& userId, Moment now) const;
    void CountFailure(const std::string& userId, Moment now);
    void Reset(const std::string& userId) { _accounts.erase(userId); }

private:
    struct Failures {
        int Count = 0;
        Moment BlockedUntil = 0;
    };

    std::map<std::string, Failures> _accounts;
};

}
