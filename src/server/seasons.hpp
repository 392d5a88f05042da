#pragma once
#include <algorithm>

#include "backend/wire_records.hpp"
#include "clock.hpp"
#include "routes.hpp"

namespace server {

struct SeasonSeed;

// The seasons of the wonder, one after the other, and who has donated how much to each.
class Seasons {
public:
    Seasons(Routes& routes, Database& database, const Clock& clock, const SeasonSeed& seed);

    int At(Moment when);  // the season of that moment; begins a new one if the last one is over
    Moment EndAt(Moment when) const { return std::max(latestAt(when).Ends, when); }  // that moment if no season runs
    bool Donate(int season, const std::string& donor, int amount, Moment when);  // false if the season is not running
    Rank RankOf(int season, const std::string& userId) const;  // a player without donations ranks behind all donors

private:
    struct Latest {
        int Id;
        Moment Ends;
    };
    Latest latestAt(Moment when) const;
    void dropUnplanned();
    int nextId() const;
    Answer getSeason(int season) const;
    Answer listAll(const Call& call) const;
    Answer add(const Call& call);
    Answer update(const Call& call);
    Answer addScore(const Call& call);
    Answer listRanks(const Call& call) const;

    Database& _database;
    const Clock& _clock;
    const SeasonSeed& _seed;
};

}
