/*
 * Serves the requests about ranks, defence decks and matches from the tables of players and
 * matches. A search picks an opponent and stores an open match; the report of its challenger
 * settles it, which moves points between the two and fills in the winner. League and rank are not
 * stored, but computed from the scores whenever they are needed. Rivals and people share the table
 * of players, and a row in accounts tells a person from a rival.
 */
#include "leagues.hpp"

#include <algorithm>
#include <cmath>

#include "content.hpp"
#include "database.hpp"
#include "engine/records/ciphers.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/record_members.hpp"
#include "seeds.hpp"

namespace server {

// The database fills the fields by position, so their order must be that of the eight selected
// columns, of which gain and loss go into Moved. An empty Winner is taken as a match that is still
// open.
struct Leagues::MatchRow {
    std::string Id, Challenger, Opponent, Winner;
    Moment Began = 0, Ended = 0;
    Points Moved;
};

static constexpr double matchesKept = 30 * Day;
static constexpr int matchesOfPlayerKept = 500;  // those that the player has begun
// This is a preference and no ban: if there are too few others, a recent opponent is chosen again.
static constexpr int opponentsNotRepeated = 5;
static constexpr int nearPoints = 250;  // about the width of a league
static constexpr std::size_t maxDefenceBytes = 4096, maxCards = 8;

Leagues::Leagues(Routes& routes, Database& database, const Clock& clock, const Content& content,
                 const LeagueRules& rules)
    : _database(database), _clock(clock), _content(content), _rules(rules) {
    using enum Access;
    routes.Add("GET /match/find", Player, this, &Leagues::find);
    routes.Add("PUT /match/finish", Player, this, &Leagues::finish);
    routes.Add("DELETE /match/cancel", Player, this, &Leagues::cancel);
    routes.Add("GET /match/results", Player, this, &Leagues::listResults);
    routes.Add("GET /user/getMatchRank", Player, this, &Leagues::getRank);
    routes.Add("GET /ranking/getMatchRanks", Player, this, &Leagues::listRanks);
    routes.Add("GET /user/getGameData", Player, this, &Leagues::getDefence);
    routes.Add("PUT /user/updateGameData", Player, this, &Leagues::updateDefence);
    routes.Add("GET /matchFinding/findOpponent", Player, this, &Leagues::suggestOpponent);
    routes.Add("GET /matchManagement", Player, this, &Leagues::listMatchInfos);
    routes.Add("POST /matchManagement", Player, this, &Leagues::addMatchInfo);

    // Ranks are counted without the abandoned accounts, so SQLite uses this index only while the queries below have the
    // same condition. It is not among the counted changes of the tables, because an older server can go on with it. If
    // the disk has no room for it, it waits for another start.
    engine::Guard(typeid(Leagues), [this] {
        _database.Transact([this] {
            _database.Run(R"(CREATE INDEX IF NOT EXISTS listed ON players (score, id)
                             WHERE (level > 1 OR name != '' OR defence != ''))");
        });
    });
}

// The requests about ranks.

int Leagues::leagueOf(int score) const {
    // The leagues must be sorted from the highest FromScore down, because the first one that is
    // reached counts. With limits of 2000, 1000 and 0, a score of 1500 gives league 1.
    const auto isReached = [&](const LeagueSeed& league) { return score >= league.FromScore; };
    return int(std::ranges::find_if(_rules.Leagues, isReached) - _rules.Leagues.begin());
}

// The score at which the next higher league begins, which is itself no longer part of this league.
// League 0 is open at the top.
int Leagues::ceilingOf(int league) const {
    return league == 0 ? std::numeric_limits<int>::max() : _rules.Leagues[league - 1].FromScore;
}

int Leagues::ScoreOf(const std::string& userId) const {
    return _database.First<int>("SELECT score FROM players WHERE id = ?", userId).value_or(0);
}

// Each move to a new device leaves an account that nobody has played. It is not listed, and takes nobody's place. The
// lessons that come before the way to another account can bring it the first level.
std::optional<MilitaryRank> Leagues::RankOf(const std::string& userId) const {
    const int league = leagueOf(ScoreOf(userId));
    // The rank is the number of listed players in the league who stand before this one, so the
    // best has 0. Of two players with the same points, the smaller id stands first. Without the
    // condition on own.score, players with fewer points but a smaller id would count as well.
    return _database.First<MilitaryRank>(R"(
        SELECT name, picture, score, level,
               (SELECT count(*) FROM players
                WHERE score >= own.score AND score < ? AND (score > own.score OR id < own.id)
                  AND (level > 1 OR name != '' OR defence != '')), ?, id
        FROM players own WHERE id = ? AND score NOT NULL)",
                                         ceilingOf(league), league, userId);
}

Answer Leagues::getRank(const Call& call) const {
    const auto rank = RankOf(call.Query.Name("userID"));
    // A user without a row or a score gets an empty list and no refusal.
    return Reply().With("ranks", rank ? std::vector{*rank} : std::vector<MilitaryRank>());
}

Answer Leagues::listRanks(const Call& call) const {
    const int league = call.Query.Count("league", int(_rules.Leagues.size()) - 1);
    // The order and the conditions must stay those of RankOf, or a listed player would see two
    // different ranks. SQLite numbers the rows before it applies LIMIT and OFFSET, so a page that
    // skips 20 players begins with rank 20.
    return Reply().With("ranks",
                        _database.All<MilitaryRank>(R"(
        SELECT name, picture, score, level, row_number() OVER (ORDER BY score DESC, id) - 1 AS rank, ?, id
        FROM players WHERE score >= ? AND score < ? AND (level > 1 OR name != '' OR defence != '')
        ORDER BY rank LIMIT ? OFFSET ?)",
                                                    league, _rules.Leagues[league].FromScore, ceilingOf(league),
                                                    call.Query.PageSize("limit"), call.Query.Count("skip")));
}

// The requests about defence decks.

Answer Leagues::getDefence(const Call& call) const {
    return Reply().With("gameData", userOf(call.Query.Name("userID")).gameData);
}

// Other players' games build their opponent from the defence, so it is checked.
Answer Leagues::updateDefence(const Call& call) {
    const std::string defence = call.Body().Text("gameData", maxDefenceBytes);
    // The sent text is JSON of its own. Only its deck is examined here; the text is stored as it
    // came, with whatever else it holds.
    const engine::Json deck = Fields::FromJson(defence).Any("Deck");
    if (deck.Kind != engine::Json::List || deck.Parts.empty()) throw Refusal("a defence needs cards");
    if (deck.Parts.size() > maxCards) throw Refusal("a defence has no room for so many cards");
    const std::map<std::string, int> topLevels = _content.TopLevelsOfCards();
    for (const auto& [_, card] : deck.Parts) {
        const auto known = topLevels.find(Fields(card).Name("Id"));
        if (known == topLevels.end()) throw Refusal("there is no such card");
        // The result is not used. The call is there to have the level checked against the top
        // level of this very card.
        Fields(card).Count("Level", known->second);
    }
    // With a defence that is not empty, the player appears in the rankings and can be picked as an
    // opponent.
    _database.Run("UPDATE players SET defence = ? WHERE id = ?", defence, call.UserId);
    return Reply();
}

// The requests about matches.

// Among so many rivals, people would hardly meet. After a search that has found no person, every second one finds a
// person who is near in points. So that is every third search, and nobody comes twice in a row.
std::optional<std::string> Leagues::findPerson(const std::string& challenger) {
    if (_random.Below(2)) return {};
    // The join leaves only people. NOT EXISTS empties the whole result if the last opponent still
    // has an account. Recent opponents sort behind the others, since the IN gives 0 or 1, and
    // chance decides within each group.
    return _database.First<std::string>(R"(
        SELECT id FROM players JOIN accounts USING (id)
        WHERE id != ?1 AND defence != '' AND abs(score - ?2) <= ?3 AND NOT EXISTS (
            SELECT 1 FROM accounts
            WHERE id = (SELECT opponent FROM matches WHERE challenger = ?1 ORDER BY rowid DESC LIMIT 1))
        ORDER BY id IN (SELECT opponent FROM matches WHERE challenger = ?1 ORDER BY rowid DESC LIMIT ?4), random()
        LIMIT 1)",
                                        challenger, ScoreOf(challenger), nearPoints, opponentsNotRepeated);
}

std::string Leagues::findOpponent(const std::string& challenger) {
    if (const auto person = findPerson(challenger)) return *person;
    // This query does not ask for an account. Recent opponents sort behind all others, however
    // near they are. If NearestOpponents is 3, one of them can be picked only when fewer than
    // three others exist.
    const auto nearest =
        _database.All<std::string>(R"(
        SELECT id FROM players WHERE id != ?1 AND defence != '' AND score NOT NULL
        ORDER BY id IN (SELECT opponent FROM matches WHERE challenger = ?1 ORDER BY rowid DESC LIMIT ?2), abs(score - ?3)
        LIMIT ?4)",
                                   challenger, opponentsNotRepeated, ScoreOf(challenger), _rules.NearestOpponents);
    if (nearest.empty()) throw Refusal("there is nobody to fight");
    return _random.Pick(nearest);
}

// Elo's rule: with 400 points more, the odds are ten to one.
double Leagues::ChanceToWin(double score, double otherScore) {
    // The chances of the two sides add up to 1. Equal scores give 0.5, and 400 points more give 1
    // / (1 + 0.1), about 0.91.
    return 1 / (1 + std::pow(10, (otherScore - score) / 400));
}

// The castle's AI leads the defence of a person, too. So a person counts for no more than the strongest rival when
// another one attacks. Without this limit, friends who beat each other would rise without end.
int Leagues::scoreToBeat(const std::string& opponent, const std::string& challenger) const {
    const bool arePeople =
        _database.First<int>("SELECT count(*) FROM accounts WHERE id IN (?, ?)", opponent, challenger) == 2;
    const int strongestRival = _rules.Leagues.front().Scores[1];
    // The limit lowers only the score used for the chance, not the stored one. With a limit of
    // 3000, an opponent at 3400 counts as 3000, so the challenger gains less by a victory and
    // loses more by a defeat.
    return arePeople ? std::min(ScoreOf(opponent), strongestRival) : ScoreOf(opponent);
}

Leagues::Points Leagues::Settle(const std::string& challenger, const std::string& opponent, Outcome outcome,
                                double challengerStake) {
    const bool challengerWon = outcome == Outcome::ChallengerWon;
    const std::string& winner = challengerWon ? challenger : opponent;
    const std::string& loser = challengerWon ? opponent : challenger;
    // The chance and the points must be computed before the first update, because both depend on
    // the scores before the match.
    const double chance = ChanceToWin(ScoreOf(challenger), scoreToBeat(opponent, challenger));
    const double surprise = challengerWon ? 1 - chance : chance;
    const auto share = [&](bool isChallenger) {
        // The less likely the result, the more points move, but at least 1. With a stake of 32 and
        // a chance of 0.91, the challenger gains 3 by a victory and loses 29 by a defeat. The two
        // sides have stakes of their own, so gain and loss may differ.
        return std::max(1, int(std::lround(surprise * (isChallenger ? challengerStake : _rules.DefenceStake))));
    };
    // The loss is negative, so the same statement serves both players. Nobody loses more than they
    // have: at 10 points, a share of 16 becomes -10, while the winner still gets the full gain.
    const Points points{share(challengerWon), -std::min(share(!challengerWon), ScoreOf(loser))};
    constexpr Sql move = "UPDATE players SET score = score + ? WHERE id = ?";
    _database.Run(move, points.Gain, winner);
    _database.Run(move, points.Loss, loser);
    return points;
}

Leagues::MatchRow Leagues::challenge(const std::string& challenger) {
    // The check comes before the search and the count after the match is stored, so a search that
    // throws is not counted.
    _matches.Check(challenger, _clock.Now());
    const std::string opponent = findOpponent(challenger);
    const std::string id = begin(challenger, opponent, _clock.Now());
    // The offset skips the newest 500 matches, and the rest is deleted. SQLite accepts OFFSET only
    // after a LIMIT, and -1 means that there is none.
    _database.Run(R"(
        DELETE FROM matches WHERE rowid IN (SELECT rowid FROM matches WHERE challenger = ?
                                            ORDER BY rowid DESC LIMIT -1 OFFSET ?))",
                  challenger, matchesOfPlayerKept);
    _matches.Count(challenger, _clock.Now());
    // The new match is the newest of this challenger, so the deletion above has spared it and
    // there is a value.
    return matchOf(id, challenger).value();
}

std::string Leagues::begin(const std::string& challenger, const std::string& opponent, Moment when) {
    const std::string id = engine::ToHex(engine::RandomBytes(12));
    // This clears the old matches of all players, open ones included. A report about such a match
    // then finds nothing.
    _database.Run("DELETE FROM matches WHERE began < ?", when - matchesKept);
    // The winner is left out, because cancel and addMatchInfo recognize an open match by its NULL.
    _database.Run("INSERT INTO matches (id, challenger, opponent, began) VALUES (?, ?, ?, ?)", id, challenger, opponent,
                  when);
    return id;
}

// The caller must make sure that the match is still open. A second call would move points again.
void Leagues::end(const MatchRow& match, Outcome outcome, Moment when) {
    const Points points = Settle(match.Challenger, match.Opponent, outcome, _rules.AttackStake);
    _database.Run("UPDATE matches SET winner = ?, ended = ?, gain = ?, loss = ? WHERE id = ?",
                  outcome == Outcome::ChallengerWon ? match.Challenger : match.Opponent, when, points.Gain, points.Loss,
                  match.Id);
}

// Stores a whole match at once, with a beginning three minutes before its end. It is settled like
// a reported one, but nobody is searched for and the count of the challenger's matches does not
// change.
void Leagues::Attack(const std::string& challenger, const std::string& opponent, Outcome outcome, Moment when) {
    end(matchOf(begin(challenger, opponent, when - 3 * Minute), challenger).value(), outcome, when);
}

// Id and challenger must both fit, so a player cannot reach a match that somebody else has begun.
std::optional<Leagues::MatchRow> Leagues::matchOf(const std::string& id, const std::string& challenger) const {
    return _database.First<MatchRow>(R"(
        SELECT id, challenger, opponent, winner, began, ended, gain, loss FROM matches WHERE id = ? AND challenger = ?)",
                                     id, challenger);
}

MatchUser Leagues::userOf(const std::string& userId) const {
    // League and rank are passed as values and come back as the last two columns, because the
    // table does not hold them. A player without a score gets the defaults, and an unknown id
    // gives an empty user.
    const MilitaryRank rank = RankOf(userId).value_or(MilitaryRank());
    return _database
        .First<MatchUser>("SELECT id, name, picture, level, defence, score, ?, ? FROM players WHERE id = ?",
                          rank.league, rank.rank, userId)
        .value_or(MatchUser());
}

Match Leagues::describe(const MatchRow& row) const {
    // Gain and loss are those of the match, but names, scores and ranks are read as they are now.
    // This takes six queries for each row, which counts when a long page is listed.
    Match match{row.Id,    userOf(row.Challenger), userOf(row.Opponent),  {}, row.Began,
                row.Ended, double(row.Moved.Gain), double(row.Moved.Loss)};
    if (!row.Winner.empty()) match.winner = row.Winner == row.Challenger ? match.challenger : match.opponent;
    return match;
}

Answer Leagues::find(const Call& call) {
    const MatchRow match = challenge(call.UserId);
    return Reply()
        .With("matchID", match.Id)
        .With("challenger", userOf(match.Challenger))
        .With("opponent", userOf(match.Opponent));
}

// The game repeats its report until it gets an answer. So a second report changes nothing, and one about an unknown
// match moves no points.
Answer Leagues::finish(const Call& call) {
    const Fields body = call.Body();
    const std::string id = body.Text("matchID");
    // Whatever is not the id of the caller counts as a victory of the opponent.
    const Outcome outcome = body.Text("winnerID") == call.UserId ? Outcome::ChallengerWon : Outcome::OpponentWon;
    if (const auto match = matchOf(id, call.UserId); match && match->Winner.empty()) end(*match, outcome, _clock.Now());
    // The match is read again so that the answer has the new winner and points. For an unknown
    // match, the answer repeats the sent id, with no opponent and no points.
    return Reply().With("match",
                        describe(matchOf(id, call.UserId).value_or(MatchRow{id, call.UserId, "", "", 0, 0, {}})));
}

Answer Leagues::cancel(const Call& call) {
    // A decided match stays, because its points have already moved. The reply is the same whether
    // or not a row was deleted.
    _database.Run("DELETE FROM matches WHERE id = ? AND challenger = ? AND winner IS NULL", call.Query.Text("matchID"),
                  call.UserId);
    return Reply();
}

// Each period begins with the last moment of the one before it, so this moment is left out.
Answer Leagues::listResults(const Call& call) const {
    const Fields& query = call.Query;
    // If one period ends at 100 and the next begins there, a match that ended at 100 is listed
    // only in the first.
    const auto rows = _database.All<MatchRow>(R"(
        SELECT id, challenger, opponent, winner, began, ended, gain, loss FROM matches
        WHERE (challenger = ?1 OR opponent = ?1) AND ended > ?2 AND ended <= ?3
        ORDER BY ended LIMIT ?4 OFFSET ?5)",
                                              call.UserId, query.Number("fromTime"), query.Number("toTime"),
                                              query.PageSize("limit"), query.Count("skip"));
    std::vector<Match> matches;
    for (const MatchRow& row : rows) matches.push_back(describe(row));
    return Reply().With("matches", matches);
}

// The requests about fights that change no points.

Answer Leagues::suggestOpponent(const Call& call) {
    // Like find, this stores an open match. addMatchInfo needs one between the same two players to
    // accept a result.
    const MatchUser opponent = userOf(challenge(call.UserId).Opponent);
    return Reply()
        .With("opponentId", opponent.userID)
        .With("name", opponent.userName)
        .With("profileImageURL", opponent.imageURL);
}

// The columns follow the fields of MatchInfoResponse. The stored times are in milliseconds and
// strftime takes seconds, so 90000 becomes 1970-01-01T00:01:30Z.
static constexpr Sql latestMatchInfos = R"(
    SELECT id, strftime('%Y-%m-%dT%H:%M:%SZ', ended / 1000, 'unixepoch'), winner, opponent, challenger
    FROM matches WHERE (challenger = ?1 OR opponent = ?1) AND winner NOT NULL ORDER BY rowid DESC LIMIT 1000)";

Answer Leagues::listMatchInfos(const Call& call) const {
    return Reply().With("matchInfos", _database.All<MatchInfoResponse>(latestMatchInfos, call.UserId));
}

Answer Leagues::addMatchInfo(const Call& call) {
    const Fields body = call.Body();
    const std::string opponent = body.Name("opponentId"), winner = body.Name("winner");
    if (body.Name("challengerId") != call.UserId) throw Refusal("only its challenger can tell of a match", 403);
    const bool isResult = winner == opponent || winner == call.UserId;
    // A winner who is neither of the two stops this before the update runs. Otherwise only the
    // newest open match between them is closed, and 0 changed rows mean that there was none.
    // Settle is not called, so the scores stay as they are.
    if (!isResult || !_database.Run(R"(
            UPDATE matches SET winner = ?, ended = ? WHERE rowid =
            (SELECT max(rowid) FROM matches WHERE challenger = ? AND opponent = ? AND winner IS NULL))",
                                    winner, _clock.Now(), call.UserId, opponent))
        throw Refusal("these two have not fought");
    return Reply().With("matchInfo", _database.First<MatchInfoResponse>(latestMatchInfos, call.UserId));
}

}
