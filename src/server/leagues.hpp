#pragma once
#include "backend/wire_records.hpp"
#include "clock.hpp"
#include "engine/core/random.hpp"
#include "rate_limiter.hpp"
#include "routes.hpp"

namespace server {

class Content;
struct LeagueRules;

// Finds opponents, records the results of fights, and ranks the players by their points.
class Leagues {
public:
    struct Points {
        int Gain = 0, Loss = 0;  // for the winner, and for the loser: never above 0
    };
    enum class Outcome { ChallengerWon, OpponentWon };

    Leagues(Routes& routes, Database& database, const Clock& clock, const Content& content, const LeagueRules& rules);

    std::optional<MilitaryRank> RankOf(const std::string& userId) const;
    int ScoreOf(const std::string& userId) const;
    Points Settle(const std::string& challenger, const std::string& opponent, Outcome outcome, double challengerStake);
    // A whole match in one call. It appears in the opponent's defence report.
    void Attack(const std::string& challenger, const std::string& opponent, Outcome outcome, Moment when);

    static double ChanceToWin(double score, double otherScore);

private:
    struct MatchRow;

    Answer find(const Call& call);
    Answer finish(const Call& call);
    Answer cancel(const Call& call);
    Answer listResults(const Call& call) const;
    Answer getRank(const Call& call) const;
    Answer listRanks(const Call& call) const;
    Answer getDefence(const Call& call) const;
    Answer updateDefence(const Call& call);
    Answer suggestOpponent(const Call& call);
    Answer listMatchInfos(const Call& call) const;
    Answer addMatchInfo(const Call& call);

    std::optional<std::string> findPerson(const std::string& challenger);
    std::string findOpponent(const std::string& challenger);
    int scoreToBeat(const std::string& opponent, const std::string& challenger) const;
    MatchRow challenge(const std::string& challenger);
    std::string begin(const std::string& challenger, const std::string& opponent, Moment when);
    void end(const MatchRow& match, Outcome outcome, Moment when);
    std::optional<MatchRow> matchOf(const std::string& id, const std::string& challenger) const;
    Match describe(const MatchRow& row) const;
    MatchUser userOf(const std::string& userId) const;
    int leagueOf(int score) const;
    int ceilingOf(int league) const;

    Database& _database;
    const Clock& _clock;
    const Content& _content;
    const LeagueRules& _rules;
    RateLimiter _matches{100, 20 * Second};
    engine::RandomGenerator _random;
};

}
