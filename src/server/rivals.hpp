#pragma once
#include <random>
#include <string>
#include <vector>

#include "clock.hpp"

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
    void LiveUntil(Moment now);  // also makes up for the time in which no server was running

private:
    struct Rival {
        std::string Id, Name, Picture;
        int Strength = 0;  // the score that this rival keeps on average
        bool Fights = true, Donates = true;
    };

    void live(Moment when);
    void fight();
    void attackThoseAway(Moment when);
    void say(const Rival& rival, const std::string& room, Moment when);

    bool happens(double chance) { return std::bernoulli_distribution(chance)(_random); }
    int howOften(double perHour);
    template <class T> const T& any(const std::vector<T>& choices) { return choices[_random() % choices.size()]; }

    Database& _database;
    Leagues& _leagues;
    Seasons& _seasons;
    Chat& _chat;
    const Seeds& _seeds;
    std::vector<Rival> _rivals;  // from the weakest to the strongest
    std::mt19937 _random;
};

}
