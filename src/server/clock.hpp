#pragma once

namespace server {

class Database;

using Moment = double;  // milliseconds since 1970, as the game sends and receives them

constexpr double Second = 1000, Minute = 60 * Second, Hour = 60 * Minute, Day = 24 * Hour;

// The time of the game: that of the machine, plus all the time by which the clock was ever moved on.
class Clock {
public:
    explicit Clock(Database& database) : _database(database) {}

    Moment Now() const;
    void MoveOn(double milliseconds);

private:
    double lead() const;

    Database& _database;
};

}
