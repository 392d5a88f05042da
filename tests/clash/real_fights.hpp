#pragma once
#include "battle/duel.hpp"
#include "server/caller.hpp"
#include "test_matches.hpp"

// Fights with the shipped balance, prepared as in the game: the server chooses the rival, and the MatchHandler makes
// the match from its answer.
class RealFights {
public:
    static constexpr int FirstRivals = 10;

    RealFights();

    void BeginAnew();  // with a new account, which has met no rival yet
    void SetCardLevels(int level);

    // Meets the first rivals one after the other, with the cards that a player then has who raises them before each
    // fight. `levelsBehind` is for a player who buys more buildings instead. The result is reported, because the
    // server's next choice depends on it.
    FightOutcome FightNextRival(Tactic tactic, std::uint64_t seed, int levelsBehind = 0);
    // Fights against any player, without a report.
    FightOutcome FightRival(const std::string& id, Tactic tactic, std::uint64_t seed);
    FightOutcome FightScripted(RiggedFightType kind, Tactic tactic, std::uint64_t seed);

    std::vector<std::string> League(int number);  // the ids of all players in a league; 0 is the highest one

private:
    FightOutcome fight(Tactic tactic, std::uint64_t seed);

    ServerWithPlayer _server;
    Caller& _account = _server.player;
    TestMatches _game{{}, {}, Balance::Shipped};
    int _rivals = 0;
};
