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

// A fight against another player was asked for before the player has a name.
struct AliasNeededSignal : engine::Event<> {};

// Tells the server how matches have ended, again and again until it accepts. That includes a match which the last run
// of the game has left unfinished.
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

// The matches of the running game: against a player whom the server finds, or of the kind that the fight parameters
// name.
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
