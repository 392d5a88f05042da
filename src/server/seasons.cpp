#include "seasons.hpp"

#include <cmath>

#include "database.hpp"
#include "engine/records/record_members.hpp"
#include "seeds.hpp"

namespace server {

static constexpr int maxScore = std::numeric_limits<int>::max();
static constexpr std::size_t maxRewardBytes = 1 << 20;

// Selects one season by its id, or all that begin at a certain moment or later.
static constexpr Sql someSeasons = R"(
    SELECT id, begins, ends, (SELECT min(total(amount), 2147483647) FROM donations WHERE season = id), reward
    FROM seasons WHERE id = ? OR begins >= ? ORDER BY id LIMIT 1000)";

Seasons::Seasons(Routes& routes, Database& database, const Clock& clock, const SeasonSeed& seed)
    : _database(database), _clock(clock), _seed(seed) {
    using enum Access;
    routes.Add("GET /ranking/getCurrentSeason", Player, [this](const Call&) { return getSeason(At(_clock.Now())); });
    routes.Add("GET /ranking/getSeason", Player,
               [this](const Call& call) { return getSeason(call.Query.Count("seasonID")); });
    routes.Add("GET /ranking/getAllSeasons", Player, this, &Seasons::listAll);
    routes.Add("PUT /ranking/addSeason", Administrator, this, &Seasons::add);
    routes.Add("PUT /ranking/updateSeason", Administrator, this, &Seasons::update);
    routes.Add("POST /user/addSeasonScore", Player, this, &Seasons::addScore);
    routes.Add("GET /ranking/getSeasonRanks", Player, this, &Seasons::listRanks);
    routes.Add("GET /user/getSeasonRank", Player, [this](const Call& call) -> Answer {
        return Reply().With("rank", RankOf(call.Query.Count("seasonID"), call.UserId));
    });
}

Seasons::Latest Seasons::latestAt(Moment when) const {
    return _database.First<Latest>("SELECT id, ends FROM seasons WHERE begins <= ? ORDER BY id DESC LIMIT 1", when)
        .value_or(Latest{-1, when});
}

int Seasons::At(Moment when) {
    const Latest latest = latestAt(when);
    if (when < latest.Ends) return latest.Id;

    dropUnplanned();

    // Seasons that would have passed without a running server are left out. If an administrator has planned a season,
    // no other one begins before it.
    const double length = _seed.Days * Day;
    const Moment begins = when - std::fmod(when - latest.Ends, length);
    const bool isNew = _database.Run("INSERT OR IGNORE INTO seasons (id, begins, ends, reward) VALUES (?, ?, ?, ?)",
                                     latest.Id + 1, begins, begins + length, engine::ToJson(_seed.Reward));
    return isNew ? latest.Id + 1 : std::max(latest.Id, 0);
}

// While the clock of this machine was ahead, seasons may have begun by themselves that now lie in the future. Those
// that an administrator has planned stay.
void Seasons::dropUnplanned() {
    static constexpr Sql last = R"(
        SELECT id FROM seasons WHERE id = (SELECT max(id) FROM seasons) AND begins > ? AND ends - begins = ? AND reward = ?)";
    while (const auto id = _database.First<int>(last, _clock.Now(), _seed.Days * Day, engine::ToJson(_seed.Reward))) {
        _database.Run("DELETE FROM donations WHERE season = ?", *id);
        _database.Run("DELETE FROM seasons WHERE id = ?", *id);
    }
}

// Each gift moves its donor's row to the end, because of equal amounts the one that was reached first ranks higher.
bool Seasons::Donate(int season, const std::string& donor, int amount, Moment when) {
    return _database.Run(R"(
        INSERT INTO donations (season, donor, amount)
        SELECT id, ?2, ?3 FROM seasons WHERE id = ?1 AND begins <= ?4 AND ?4 < ends
        ON CONFLICT DO UPDATE SET amount = min(amount + ?3, ?5), rowid = (SELECT max(rowid) + 1 FROM donations))",
                         season, donor, amount, when, maxScore);
}

Rank Seasons::RankOf(int season, const std::string& userId) const {
    return _database
        .First<Rank>(R"(
            SELECT name, picture, own.amount, level,
                   (SELECT count(*) FROM donations
                    WHERE season = ?1 AND (-amount, rowid) < (-ifnull(own.amount, -1), own.rowid)), id
            FROM players LEFT JOIN donations own ON season = ?1 AND donor = id WHERE id = ?2)",
                     season, userId)
        .value_or(Rank());
}

Answer Seasons::getSeason(int season) const {
    return Reply().With("seasons", _database.All<Season>(someSeasons, season, std::optional<Moment>()));
}

Answer Seasons::listAll(const Call& call) const {
    return Reply().With("seasons", _database.All<Season>(someSeasons, -1, call.Query.Number("seasonStart")));
}

// Ids must have no gaps, because the game always loads the season before the current one.
Answer Seasons::add(const Call& call) {
    const int next = nextId();
    if (call.Body().Count("seasonID") != next) throw Refusal("the next season is number " + std::to_string(next));
    return update(call);
}

int Seasons::nextId() const { return *_database.First<int>("SELECT count(*) FROM seasons"); }

// Changes the season with this id, or adds one if this is the next free id.
Answer Seasons::update(const Call& call) {
    const Fields body = call.Body();
    const int id = body.Count("seasonID");
    const Moment begins = body.Number("seasonStart"), ends = body.Number("seasonEnd");
    const std::string reward = body.Text("reward", maxRewardBytes);
    if (begins < 0 || ends <= begins || ends > _clock.Now() + 100 * 365 * Day)
        throw Refusal("these are no dates of a season");
    Fields::FromJson(reward);  // throws if this is no JSON, with which no game could open the wonder
    if (id == nextId()) _database.Run("INSERT INTO seasons (id) VALUES (?)", id);
    if (!_database.Run("UPDATE seasons SET begins = ?, ends = ?, reward = ? WHERE id = ?", begins, ends, reward, id))
        throw Refusal("there is no such season");
    return getSeason(id);
}

Answer Seasons::addScore(const Call& call) {
    const Fields body = call.Body();
    if (!Donate(body.Count("seasonID"), call.UserId, body.Count("score"), _clock.Now()))
        throw Refusal("this season is not running");
    return Reply();
}

Answer Seasons::listRanks(const Call& call) const {
    const Fields& query = call.Query;
    return Reply().With("ranks",
                        _database.All<Rank>(R"(
        SELECT name, picture, amount, level, row_number() OVER (ORDER BY amount DESC, donations.rowid) - 1 AS rank, id
        FROM donations JOIN players ON id = donor WHERE season = ? ORDER BY rank LIMIT ? OFFSET ?)",
                                            query.Count("seasonID"), query.PageSize("count"), query.Count("from")));
}

}
