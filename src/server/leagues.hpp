#pragma once
#include <random>

#include "backend/wire_records.hpp"
#include "clock.hpp"
#include "routes.hpp"

namespace server {

struct LeagueRules;

// Finds opponents, records the results of fights, and ranks the players by their points.
class Leagues {
public:
    struct Points {
        int Gain = 0, Loss = 0;  // for the winner, and for the loser: never above 0
    };
    enum class Outcome { ChallengerWon, OpponentWon };
    enum class Among { All, Rivals };

    Leagues(Routes& routes, Database& database, const Clock& clock, const LeagueRules& rules);

    std::optional<MilitaryRank> RankOf(const std::string& userId) const;
    int ScoreOf(const std::string& userId) const;
    std::string FindOpponent(const std::string& challenger, Among among = Among::All);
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

    std::string begin(const std::string& challenger, const std::string& opponent, Moment when);
    void end(const MatchRow& match, Outcome outcome, Moment when);
    std::optional<MatchRow> matchOf(const std::string& id, const std::string& challenger) const;
    Match describe(const MatchRow& row) const;
    MatchUser userOf(const std::string& userId) const;
    int leagueOf(int score) const;
    int ceilingOf(int league) const;

    Database& _database;
    const Clock& _clock;
    const LeagueRules& _rules;
    std::mt19937 _random{std::random_device()()};
};

}
