#pragma once
#include "routes.hpp"

namespace server {

class Clock;
class Database;

// Stores JSON values for each account, one under each key. Their meaning does not matter here, except that a save game
// must include the last save of the device that has saved before.
class Saves {
public:
    // Greatest size of all that the server stores for an account.
    static constexpr int MaxAccountBytes = 2 << 20;

    Saves(Routes& routes, Database& database, const Clock& clock);

private:
    Answer load(const Call& call) const;
    Answer save(const Call& call);
    void refuseOutdated(const std::string& account, const std::string& key, const engine::Json& value) const;
    Answer remove(const Call& call);
    Answer loadValues(const Call& call) const;
    Answer patch(const std::string& account, const Fields& body);

    std::optional<std::string> stored(const std::string& account, const std::string& key) const;
    void store(const std::string& account, const std::string& key, const std::string& json);

    Database& _database;
    const Clock& _clock;
};

}
