#pragma once
#include <string>
#include <vector>

#include "clock.hpp"
#include "engine/core/random.hpp"

namespace server {

class Chat;
class Leagues;
class Seasons;
struct Seeds;

// Simulated players for a game that is played alone. They fight, donate, chat, and attack absent players.
class Rivals {
public:
    Rivals(Database& database, Leagues& leagues, Seasons& seasons, Chat& chat, const Seeds& seeds)
        : _database(database), _leagues(leagues), _seasons(seasons), _chat(chat), _seeds(seeds) {}

    void Introduce(const std::string& picturesAddress);
    // Also makes up for the time in which no server was running. If there is much to do, this does only a part of it,
    // and returns false.
    bool LiveUntil(Moment now);

private:
    struct Rival {
        std::string Id, Name, Picture;
        int Strength = 0;  // the score that this rival keeps on average
        bool Fights = true, Donates = true;
    };

    struct Player {
        std::string Id;
        Moment Seen = 0;
    };

    void finishSeason(Moment lived, Moment until);
    void live(Moment when);
    void donate(Moment when);
    void fight();
    int attack(const std::vector<Player>& players, Moment when);  // attacks players who are away, and returns how many
    const Rival& equalOf(int score);
    void say(const Rival& rival, const std::string& room, Moment when);

    bool happens(double chance) { return _random.Next() < chance; }
    int howOften(double perHour);
    template <class T> const T& any(const std::vector<T>& choices) { return _random.Pick(choices); }

    Database& _database;
    Leagues& _leagues;
    Seasons& _seasons;
    Chat& _chat;
    const Seeds& _seeds;
    std::vector<Rival> _rivals;    // from the weakest to the strongest
    std::vector<Rival> _fighters;  // those rivals who fight
    engine::RandomGenerator _random;
};

}
