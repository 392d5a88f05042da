#pragma once
#include <string>

namespace engine {
class Secrets;
}

namespace server {

class Clock;
class Database;

// What proves for a while that somebody has logged in: JSON Web Tokens, signed with a key of this server alone.
class Tokens {
public:
    struct Bearer {
        std::string UserId;
        bool IsAdministrator = false;
    };

    Tokens(Database& database, const Clock& clock, engine::Secrets& secrets, double lifeSeconds);

    std::string Issue(const std::string& userId) const;
    // Both take the value of the Authorization header, and refuse what this server has not signed.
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
