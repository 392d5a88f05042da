/*
 * Finds an opponent by asking the server again and again, and turns the answer into a MatchData.
 * Start launches the routine search, which waits, requests, checks the deck with readDeck and
 * raises OnFound with the result of createMatch. Searches are told apart by number: a routine goes
 * on only while _wanted holds its own, so Cancel needs no access to the routine.
 */
#include "opponent_search.hpp"

#include "backend/endpoints/match_backend.hpp"
#include "engine/records/records.hpp"
#include "foundation/async_processor.hpp"
#include "military/services/military_service.hpp"
#include "profile/public_profile.hpp"

namespace SFL::Clashes::Matchmaking {

// The new number also makes an older routine outdated. If search 1 is cancelled and search 2
// starts, _wanted is 2, so routine 1 gives back its match and ends.
void OpponentSearch::Start() {
    _wanted = ++_searches;
    _isHurried = false;
    _processor.Start(search(*_wanted));
}

engine::Routine OpponentSearch::search(int number) {
    const double firstRequest = _time.Now + FirstRequestSeconds;
    while (_time.Now < firstRequest && !_isHurried) co_await engine::NextFrame();
    // The number is compared again after each wait, because the player may cancel or start anew
    // meanwhile.
    do {
        const auto request = _backend.FindMatch();
        co_await request;
        const FindMatchResponse& answer = request->Answer;
        if (request->Failure) {
            engine::LogError("Finding Match failed [Restarting Search]: " + request->Failure->message);
        } else if (auto deck = readDeck(answer.opponent.gameData); deck && _wanted == number) {
            // Cleared before the event, so that listeners find IsRunning false and a search they
            // start is not wiped out.
            _wanted.reset();
            OnFound(createMatch(answer, std::move(*deck)));
            co_return;
        } else {
            // Reached for an outdated search and for an unusable deck alike. In the second case
            // the search goes on.
            giveBack(answer.matchID);
        }
        co_await engine::Seconds(RetrySeconds);
    } while (_wanted == number);
    engine::LogInfo("Aborting search");
}

// Returns nothing if the deck has no card that this version of the game knows.
std::optional<OpponentDeckData> OpponentSearch::readDeck(const std::string& gameData) const {
    // A deck that cannot be parsed counts as unusable instead of ending the search. One known card
    // is enough, and the unknown ones stay in the deck.
    try {
        const auto deck = engine::StringSerializationAPI::Deserialize<OpponentDeckData>(gameData);
        const auto isKnown = [this](const OpponentCardData& card) { return _military.IsKnown(card.Id); };
        if (deck && std::ranges::any_of(deck->Deck, isKnown)) return deck;
        engine::LogWarning("The opponent has no card that can be played.");
    } catch (const std::exception& error) {
        engine::LogWarning(std::string("The opponent's deck cannot be read: ") + error.what());
    }
    return std::nullopt;
}

MatchData OpponentSearch::createMatch(const FindMatchResponse& answer, OpponentDeckData deck) const {
    const MatchUser& opponent = answer.opponent;
    engine::LogInfo(Format("CreateMatchmakingMatch - opponent score {0} | player score {1}", opponent.score,
                           answer.challenger.score));
    MatchData match;
    match.MatchmakingFight = true;
    match.MatchId = answer.matchID;
    match.OpponentId = opponent.userID;
    match.OpponentProfileData = {opponent.level, _pictures.Resolve(opponent.imageURL),
                                 SocialConnectsService::GetNameFromBackendName(opponent.userName, _texts)};
    match.OpponentPictureKey = opponent.imageURL;
    match.OpponentLeagueData.CurrentPlayerLeague = opponent.league;
    // The server's rank 0 becomes rank 1.
    match.OpponentLeagueData.CurrentPlayerRank = opponent.rank + 1;
    match.OpponentLeagueData.CurrentPlayerScore = int(opponent.score);
    match.OpponentDefenderDeck = std::move(deck);
    match.AttackerDeck = _military.GetOffenseDeck();
    return match;
}

// Nobody waits for the answer. The callbacks capture nothing, so they do not depend on this object
// still being there.
void OpponentSearch::giveBack(const std::string& matchId) {
    _backend.CancelMatch(matchId).Then([](const BaseResponse&) { engine::LogInfo("Match canceled"); },
                                       [](const RequestError&) { engine::LogError("Match cancel failed"); });
}

}
