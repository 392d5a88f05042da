#pragma once
#include <map>

#include "backend/save/deeds.hpp"
#include "match_data.hpp"

class BackendUser;
class MatchBackend;
struct MatchDeviceProgressData;
struct MilitaryData;
namespace SFL::Communication {
class GlobalFightObserver;
}
namespace SFL::Data {
class MatchProgressHandler;
}

namespace SFL::Clashes::Matchmaking {

// A match whose result the server does not know yet.
struct DecidedMatch {
    static constexpr auto Kind = "DecidedMatch";

    std::string MatchId, WinnerId;
    bool HasWon = false;
    DESCRIBE(DecidedMatch, (MatchId, WinnerId, HasWon))
};

// Reports the results of matches to the server. A result is saved together with its rewards, and reported until the
// server accepts it, also at the next starts of the game. A match that was not decided when the game was last closed is
// reported as lost.
class MatchReporter : public engine::Object, public engine::Hooks {
public:
    static constexpr double RetrySeconds = 1;

    MatchReporter(DeedService& deeds, MatchBackend& backend, Data::MatchProgressHandler& progress,
                  const BackendUser& user, AsyncProcessor& processor);

    void Begin(const MatchData& match);
    PendingReport Submit(MatchResult result, const MatchData& match);
    PendingReport Send(MatchResult result, const std::string& winnerId, const std::string& matchId);

private:
    engine::Routine send(Deed<DecidedMatch> match);
    engine::Routine giveUp(MatchDeviceProgressData match);
    MatchReport& reportOf(const std::string& matchId);

    DeedService& _deeds;
    MatchBackend& _backend;
    Data::MatchProgressHandler& _progress;
    const BackendUser& _user;
    std::map<std::string, std::shared_ptr<MatchReport>> _reports;  // by the ids of the matches
    engine::Subscription _abandonedMatches;
};

// Adds the wins against other players to the player's records.
class WinRecorder {
public:
    WinRecorder(MilitaryData& profile, const Communication::GlobalFightObserver& observer, const ConfigService& config)
        : _profile(profile), _observer(observer), _config(config) {}

    void RecordWin();

private:
    MilitaryData& _profile;
    const Communication::GlobalFightObserver& _observer;
    const ConfigService& _config;
};

}
