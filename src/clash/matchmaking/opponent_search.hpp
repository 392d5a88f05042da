#pragma once
#include "engine/core/world.hpp"
#include "match_data.hpp"

class AsyncProcessor;
class MatchBackend;
class MilitaryService;
struct FindMatchResponse;

namespace SFL::Clashes::Matchmaking {

// Asks the server for an opponent until it gets one with a playable deck. If the player has cancelled, a match that
// still comes is given back to the server.
class OpponentSearch : public engine::Object {
public:
    static constexpr double FirstRequestSeconds = 2.5;
    static constexpr double RetrySeconds = 1;

    OpponentSearch(MatchBackend& backend, const MilitaryService& military, const Localizer& texts,
                   const PictureKeys& pictures, engine::World& world, AsyncProcessor& processor)
        : _backend(backend),
          _military(military),
          _texts(texts),
          _pictures(pictures),
          _time(world.Clock()),
          _processor(processor) {}

    void Start();
    void Cancel() { _wanted.reset(); }
    void Hurry() { _isHurried = true; }  // the running search sends its first request at once
    bool IsRunning() const { return _wanted.has_value(); }

    MatchDataEvent OnFound;

private:
    engine::Routine search(int number);
    std::optional<OpponentDeckData> readDeck(const std::string& gameData) const;
    MatchData createMatch(const FindMatchResponse& answer, OpponentDeckData deck) const;
    void giveBack(const std::string& matchId);

    MatchBackend& _backend;
    const MilitaryService& _military;
    const Localizer& _texts;
    const PictureKeys& _pictures;
    const engine::Time& _time;
    AsyncProcessor& _processor;
    bool _isHurried = false;
    int _searches = 0;
    std::optional<int> _wanted;  // number of the search whose result is wanted; empty after a cancellation
};

}
