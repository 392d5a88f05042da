#include "real_fights.hpp"

#include "clash/matchmaking/deck_creation.hpp"

static constexpr double SearchSeconds = 3;

RealFights::RealFights() {
    _game.Collection.OffenseDeck.MandatoryCards[0] = "ShieldCarrier";  // as a lesson has the player do
}

void RealFights::BeginAnew() {
    _account.SignUp();
    _rivals = 0;
}

void RealFights::SetCardLevels(int level) {
    for (MilitaryCardData* card : _game.Military.Cards()) card->Level = level;
}

FightOutcome RealFights::FightNextRival(Tactic tactic, std::uint64_t seed, int levelsBehind) {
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

FightOutcome RealFights::FightRival(const std::string& id, Tactic tactic, std::uint64_t seed) {
    _game.Server.Replies["GET /match/find"] = {
        opponent("practice", _account("GET /user/getGameData?userID=" + id)["gameData"])};
    _game.Search(SearchSeconds);
    return fight(tactic, seed);
}

FightOutcome RealFights::FightScripted(RiggedFightType kind, Tactic tactic, std::uint64_t seed) {
    _game.Matches.SearchForMatch(kind);
    return fight(tactic, seed);
}

std::vector<std::string> RealFights::League(int number) {
    std::vector<std::string> ids;
    const std::string league = "GET /ranking/getMatchRanks?skip=0&limit=1000&league=" + std::to_string(number);
    for (const Said& rank : _account(league).Each("ranks")) ids.push_back(rank["chatRoom"]);
    return ids;
}

FightOutcome RealFights::fight(Tactic tactic, std::uint64_t seed) {
    const MatchData& match = *_game.Matches.CurrentMatchData();
    const auto& decks = _game.Get<SFL::DeckCreationService>();
    Arena arena(_game.Rules);
    arena.Parameters = _game.Parameters;
    arena.RiggedAI = _game.Get<RiggedAISettings>();
    arena.Attacker.AttackingDeck = decks.CreateUnitTemplateList(match.AttackerDeck.MandatoryCards);
    arena.Defender.DefendingDeck = decks.CreateUnitTemplateList(match.OpponentDefenderDeck, !match.MatchmakingFight);
    return PlayFight(arena, tactic, seed);
}
