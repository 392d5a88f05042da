#pragma once
#include "battle/duel.hpp"
#include "server/caller.hpp"
#include "test_matches.hpp"

// Fights with the shipped balance, prepared as in the game: the server chooses the rival, and the MatchHandler makes
// the match from its answer.
class RealFights {
public:
    static constexpr int FirstRivals = 10;

    RealFights() {
        _game.Collection.OffenseDeck.MandatoryCards[0] = "ShieldCarrier";  // as a lesson has the player do
    }

    // Begins again with a new account, which has met no rival yet.
    void BeginAnew() {
        _account.SignUp();
        _rivals = 0;
    }

    void SetCardLevels(int level) {
        for (MilitaryCardData* card : _game.Military.Cards()) card->Level = level;
    }

    // Meets the first rivals one after the other, with the cards that a player then has who raises them before each
    // fight. `levelsBehind` is for a player who buys more buildings instead. The result is reported, because the
    // server's next choice depends on it.
    FightOutcome FightNextRival(Tactic tactic, std::uint64_t seed, int levelsBehind = 0) {
        constexpr int rivalsAtSecondLevel = 2;  // the third level costs as much Money as the next wins bring
        SetCardLevels((_rivals++ < rivalsAtSecondLevel ? 2 : 3) - levelsBehind);
        const Said found = _account("GET /match/find");
        _game.Server.Replies["GET /match/find"] = {{found.Text}};
        _game.Search(SearchSeconds);
        const FightOutcome outcome = fight(tactic, seed);
        const std::string winner = outcome.IsWon ? _account.Id : found["opponent/userID"];
        _account("PUT /match/finish", R"({"matchID":")" + found["matchID"] + R"(","winnerID":")" + winner + "\"}");
        return outcome;
    }

    // Fights against any player, without a report.
    FightOutcome FightRival(const std::string& id, Tactic tactic, std::uint64_t seed) {
        _game.Server.Replies["GET /match/find"] = {
            opponent("practice", _account("GET /user/getGameData?userID=" + id)["gameData"])};
        _game.Search(SearchSeconds);
        return fight(tactic, seed);
    }

    FightOutcome FightScripted(RiggedFightType kind, Tactic tactic, std::uint64_t seed) {
        _game.Matches.SearchForMatch(kind);
        return fight(tactic, seed);
    }

    // The ids of all players in a league. 0 is the highest one.
    std::vector<std::string> League(int number) {
        std::vector<std::string> ids;
        const std::string league = "GET /ranking/getMatchRanks?skip=0&limit=1000&league=" + std::to_string(number);
        for (const Said& rank : _account(league).Each("ranks")) ids.push_back(rank["chatRoom"]);
        return ids;
    }

private:
    FightOutcome fight(Tactic tactic, std::uint64_t seed) {
        const MatchData& match = *_game.Matches.CurrentMatchData();
        const auto& decks = _game.Get<SFL::DeckCreationService>();
        Arena arena(_game.Rules);
        arena.Parameters = _game.Parameters;
        arena.RiggedAI = _game.Get<RiggedAISettings>();
        arena.Attacker.AttackingDeck = decks.CreateUnitTemplateList(match.AttackerDeck.MandatoryCards);
        arena.Defender.DefendingDeck = decks.CreateUnitTemplateList(match.OpponentDefenderDeck);
        return PlayFight(arena, tactic, seed);
    }

    static constexpr double SearchSeconds = 3;

    ServerWithPlayer _server;
    Caller& _account = _server.player;
    TestMatches _game{{}, {}, Balance::Shipped};
    int _rivals = 0;
};
