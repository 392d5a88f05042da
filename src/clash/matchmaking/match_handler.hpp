#pragma once
#include "match_data.hpp"

class DataSaveHandler;
class PlayerAliasViewModel;

namespace SFL::Clashes::Matchmaking {

class FightPreparation;
class MatchReporter;
class OpponentSearch;
class WinRecorder;

// Raised if the player wants to fight another player, but has not chosen a name yet.
struct AliasNeededSignal : engine::Event<> {};

// Starts matches against other players, whom the server chooses, and scripted fights.
class MatchHandler : public IMatchHandler {
public:
    MatchHandler(OpponentSearch& search, FightPreparation& preparation, MatchReporter& reporter, WinRecorder& records,
                 const PlayerAliasViewModel& alias, AliasNeededSignal& aliasNeeded, DataSaveHandler& saves);

    void SearchForMatch(RiggedFightType kind) override;
    void CancelMatch() override;
    void HurrySearch() override;
    PendingReport SubmitResult(MatchResult result, bool isReportingAbortedMatch) override;
    PendingReport SendMatchReport(MatchResult result, const std::string& winnerId, const std::string& matchId) override;

private:
    void startRiggedMatch(RiggedFightType kind);
    void startDefaultMatch();
    void publish(const MatchData& match);

    OpponentSearch& _search;
    FightPreparation& _preparation;
    MatchReporter& _reporter;
    WinRecorder& _records;
    const PlayerAliasViewModel& _alias;
    AliasNeededSignal& _aliasNeeded;
    DataSaveHandler& _saves;
    engine::Subscription _opponents;
};

}
