#pragma once
#include "battle/bridge/fight_parameters.hpp"
#include "engine/core/container.hpp"
#include "match_data.hpp"

class AsyncProcessor;
class BackendUser;
class DataSaveHandler;
class MatchBackend;
class MilitaryService;
class PlayerAliasViewModel;
struct MilitaryData;
namespace SFL {
class RiggedFightService;
}
namespace SFL::Communication {
class GlobalFightObserver;
}
namespace SFL::Data {
class MatchProgressHandler;
}

namespace SFL::Clashes::Matchmaking {

class OpponentSearch;

// Raised if the player wants to fight another player, but has not chosen a name yet.
struct AliasNeededSignal : engine::Event<> {};

// Reports the results of matches to the server, and repeats each report until it is accepted. It also reports a match
// that was not finished when the game was last closed.
class MatchReporter : public engine::Object, public engine::Hooks {
public:
    static constexpr double RetrySeconds = 1;

    MatchReporter(MatchBackend& backend, Data::MatchProgressHandler& progress, AsyncProcessor& processor);

    PendingReport Send(MatchResult result, const std::string& winnerId, const std::string& matchId);

private:
    engine::Routine send(std::shared_ptr<MatchReport> report, bool hasWon, std::string winnerId, std::string matchId);

    MatchBackend& _backend;
    Data::MatchProgressHandler& _progress;
    AsyncProcessor& _processor;
    engine::Subscription _abandonedMatches;
};

// Starts matches against other players, whom the server chooses, and scripted fights. The RiggedFightType in the fight
// parameters decides which.
class MatchHandler : public IMatchHandler {
public:
    MatchHandler(OpponentSearch& search, MatchReporter& reporter, Data::MatchProgressHandler& progress,
                 const RiggedFightService& riggedFights, Communication::GlobalFightParameters& parameters,
                 RiggedAISettings& riggedAI, const Communication::GlobalFightObserver& observer,
                 const MilitaryService& military, MilitaryData& profile, const ConfigService& config,
                 const BackendUser& user, const PlayerAliasViewModel& alias, AliasNeededSignal& aliasNeeded,
                 DataSaveHandler& saves);

    void SearchForMatch() override;
    void CancelMatch() override;
    PendingReport SubmitResult(MatchResult result, bool isReportingAbortedMatch) override;
    PendingReport SendMatchReport(MatchResult result, const std::string& winnerId, const std::string& matchId) override;

private:
    bool hasKnownCard(const MilitaryDeckData& deck) const;
    void startRiggedMatch();
    void startDefaultMatch();
    void writeDefaultParameters();
    void publish(const MatchData& match);
    void recordWin();

    OpponentSearch& _search;
    MatchReporter& _reporter;
    Data::MatchProgressHandler& _progress;
    const RiggedFightService& _riggedFights;
    Communication::GlobalFightParameters& _parameters;
    RiggedAISettings& _riggedAI;
    const Communication::GlobalFightObserver& _observer;
    const MilitaryService& _military;
    MilitaryData& _profile;
    const ConfigService& _config;
    const BackendUser& _user;
    const PlayerAliasViewModel& _alias;
    AliasNeededSignal& _aliasNeeded;
    DataSaveHandler& _saves;
    engine::Subscription _opponents;
};

}
