#pragma once
#include "rate_limiter.hpp"
#include "routes.hpp"

namespace server {

class Database;
struct Seeds;

// The publisher's small services: payments, news, coupons, and reports of installed games.
class Publisher {
public:
    Publisher(Routes& routes, Database& database, const Clock& clock, const Seeds& seeds);

private:
    Answer confirmPayment(const Call& call);
    Answer getNews(const Call& call) const;
    Answer redeemCoupon(const Call& call);
    Answer registerInstall(const Call& call);

    bool isFirstTime(const Call& call, const std::string& kind, const std::string& id);

    Database& _database;
    const Clock& _clock;
    const Seeds& _seeds;
    RateLimiter _newIds{100, Minute};  // of each network; they need no account
};

}
