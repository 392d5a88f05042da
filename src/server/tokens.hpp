#pragma once
#include <string>

namespace engine {
class Secrets;
}

namespace server {

class Clock;
class Database;

// Proof that somebody has logged in, valid for a limited time: JSON Web Tokens, signed with a key that only this server
// has.
class Tokens {
public:
    struct Bearer {
        std::string UserId;
        bool IsAdministrator = false;
    };

    Tokens(Database& database, const Clock& clock, engine::Secrets& secrets, double lifeSeconds);

    std::string Issue(const std::string& userId) const;
    // These two methods take the value of the Authorization header, and throw a Refusal if this server has not signed
    // it.
    std::string ClaimsOf(std::string_view authorization) const;
    Bearer Check(std::string_view authorization) const;

private:
    std::string signatureOf(const std::string& text) const;

    Database& _database;
    const Clock& _clock;
    const double _lifeSeconds;
    const std::string _key;
};

}
