#pragma once
#include "options.hpp"
#include "rate_limiter.hpp"
#include "routes.hpp"

namespace engine {
class Secrets;
}

namespace server {

class Clock;
class Database;

// Accounts and their log-in, their links to social networks, and their administration.
class Accounts {
public:
    Accounts(Routes& routes, Database& database, const Clock& clock, const Tokens& tokens, engine::Secrets& secrets,
             int startScore, std::optional<Credentials> firstAdministrator);

    void Appoint(const std::string& userId);          // makes the account an administrator
    std::string RenewPin(const std::string& userId);  // empty if there is no such account

private:
    Answer create(const Call& call);
    Answer logIn(const Call& call);
    Answer refreshToken(const Call& call) const;
    Answer getPin(const Call& call) const;
    Answer getProfile(const Call& call) const;
    Answer updateProfile(const Call& call);
    Answer updateSocialData(const Call& call);

    Answer findLinked(const Call& call) const;
    Answer link(const Call& call);
    Answer unlink(const Call& call);

    Answer createFirstAdministrator(const Call& call);
    Answer createAdministrator(const Call& call);
    Answer logInAdministrator(const Call& call);
    Answer deleteUser(const Call& call);
    Answer listBans(const Call& call) const;
    Answer deleteBan(const Call& call);

    void add(const std::string& userId, const std::string& pin, const std::string& locale);
    std::optional<std::string> pinOf(const std::string& userId) const;
    bool showsTokenOf(const Call& call, const std::string& userId) const;
    Answer admit(const Call& call, const std::string& userId, const std::string& pin);
    Answer keysOf(const std::string& userId) const;
    void refuseIfBanned(const std::string& socialId) const;
    [[noreturn]] void refuseNewcomer(const std::string& reason, unsigned status);

    Database& _database;
    const Clock& _clock;
    const Tokens& _tokens;
    engine::Secrets& _secrets;
    const int _startScore;
    const std::optional<Credentials> _firstAdministrator;
    // Of all callers, and of each network from which they come through the proxy. A crowd may come on the first
    // evening, or from one house.
    RateLimiter _newAccounts{200, 5 * Second}, _newAccountsOfNetwork{50, 5 * Minute};
    RateLimiter _refusalsLogged{1, Hour};  // for each reason
    // Failed log-ins. Owners are callers with a token of the account, even if it has expired.
    RateLimiter _strangers{5, 5 * Minute}, _owners = _strangers, _allStrangers{200, 10 * Second};
};

}
