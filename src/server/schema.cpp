#include "database.hpp"

namespace server {

// Each file gets each of these once. To change a table, add a statement at the end, and leave the others as they are:
//     "ALTER TABLE players ADD COLUMN motto TEXT DEFAULT ''",
// An older server may still be running and writing. So a column whose meaning changes gets a new name, too.
// The first ones also run in files that have their tables already, from servers that did not count.
// Times are milliseconds since 1970.
static constexpr Sql tableChanges[] = {
    "CREATE TABLE IF NOT EXISTS kept (name TEXT PRIMARY KEY, value)",

    // All players, both people and the server's own rivals. A player without a score is in no league.
    R"(CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, name TEXT DEFAULT '', picture TEXT DEFAULT '',
           level INTEGER DEFAULT 0, score INTEGER, defence TEXT DEFAULT ''))",
    "CREATE INDEX IF NOT EXISTS ranking ON players (score, id)",
    R"(CREATE TABLE IF NOT EXISTS accounts (id TEXT PRIMARY KEY REFERENCES players ON DELETE CASCADE, sealedPin TEXT,
           isAdministrator INTEGER DEFAULT 0, seen REAL, locale TEXT, email TEXT, socialContext TEXT,
           socialProfileId TEXT, profileLink TEXT))",
    R"(CREATE TABLE IF NOT EXISTS links (network TEXT, socialId TEXT, account TEXT REFERENCES accounts ON DELETE CASCADE,
           PRIMARY KEY (network, socialId), UNIQUE (account, network)))",
    "CREATE TABLE IF NOT EXISTS bans (account TEXT, time REAL, socialContext TEXT, socialProfileId TEXT, email TEXT)",
    R"(CREATE TABLE IF NOT EXISTS saves (account TEXT REFERENCES accounts ON DELETE CASCADE, key TEXT, json TEXT,
           PRIMARY KEY (account, key)))",

    // The latest answers to each account, by the ids of the requests.
    R"(CREATE TABLE IF NOT EXISTS answers (account TEXT REFERENCES accounts ON DELETE CASCADE, request TEXT, json TEXT,
           PRIMARY KEY (account, request)))",

    R"(CREATE TABLE IF NOT EXISTS matches (id TEXT PRIMARY KEY, challenger TEXT REFERENCES players ON DELETE CASCADE,
           opponent TEXT REFERENCES players ON DELETE CASCADE, winner TEXT, began REAL, ended REAL, gain INTEGER,
           loss INTEGER))",
    "CREATE INDEX IF NOT EXISTS matchesOfChallenger ON matches (challenger, ended)",
    "CREATE INDEX IF NOT EXISTS matchesOfOpponent ON matches (opponent, ended)",
    "CREATE INDEX IF NOT EXISTS matchesByAge ON matches (began)",
    "CREATE TABLE IF NOT EXISTS seasons (id INTEGER PRIMARY KEY, begins REAL, ends REAL, reward TEXT)",
    R"(CREATE TABLE IF NOT EXISTS donations (season INTEGER REFERENCES seasons,
           donor TEXT REFERENCES players ON DELETE CASCADE, amount INTEGER, PRIMARY KEY (season, donor)))",

    "CREATE TABLE IF NOT EXISTS messages (room TEXT, time REAL, sender TEXT, name TEXT, picture TEXT, text TEXT)",
    "CREATE INDEX IF NOT EXISTS history ON messages (room, time)",
    "CREATE INDEX IF NOT EXISTS messagesOfSender ON messages (sender, time)",
    "CREATE TABLE IF NOT EXISTS chatServers (rooms TEXT, url TEXT, port INTEGER, PRIMARY KEY (rooms, url, port))",

    "CREATE TABLE IF NOT EXISTS configurations (version TEXT PRIMARY KEY, json TEXT)",
    "CREATE TABLE IF NOT EXISTS imports (version TEXT PRIMARY KEY, date TEXT)",  // when each configuration was imported
    "CREATE TABLE IF NOT EXISTS switchedOff (version TEXT PRIMARY KEY)",         // configurations that no game may play
    // Things that count only once: purchases, coupons, installed games.
    "CREATE TABLE IF NOT EXISTS honoured (kind TEXT, id TEXT, PRIMARY KEY (kind, id))",
};

constinit const std::span<const Sql> Database::TableChanges = tableChanges;

}
