#include "match_handler.hpp"

#include "backend/save/data_save_handler.hpp"
#include "fight_preparation.hpp"
#include "match_reporter.hpp"
#include "opponent_search.hpp"
#include "profile/alias.hpp"

namespace SFL::Clashes::Matchmaking {

MatchHandler::MatchHandler(OpponentSearch& search, FightPreparation& preparation, MatchReporter& reporter,
                           WinRecorder& records, const PlayerAliasViewModel& alias, AliasNeededSignal& aliasNeeded,
                           DataSaveHandler& saves)
    : _search(search),
      _preparation(preparation),
      _reporter(reporter),
      _records(records),
      _alias(alias),
      _aliasNeeded(aliasNeeded),
      _saves(saves),
      _opponents(search.OnFound.Subscribe({this, &MatchHandler::publish})) {}

void MatchHandler::SearchForMatch(RiggedFightType kind) {
    if (_search.IsRunning()) return;
    OnFightRequested(kind);
    if (kind != RiggedFightType::Unset) startRiggedMatch(kind);
    else if (_alias.HasAlias()) startDefaultMatch();
    else _aliasNeeded();
}

void MatchHandler::CancelMatch() { _search.Cancel(); }

void MatchHandler::HurrySearch() { _search.Hurry(); }

void MatchHandler::startRiggedMatch(RiggedFightType kind) {
    const std::optional<MatchData> match = _preparation.PrepareRiggedFight(kind);
    if (!match) return;
    OnSearchStarted();
    publish(*match);
}

// If another device has saved since, this save makes the game restart. Once an opponent was found, that would count as
// a lost fight.
void MatchHandler::startDefaultMatch() {
    if (!_preparation.PrepareDefaultFight()) return;
    _saves.SaveOnce();
    OnSearchStarted();
    _search.Start();
}

void MatchHandler::publish(const MatchData& match) {
    _saves.SilentSave(DataSaveHandler::When::Now);  // the next timed save comes only after the fight
    if (match.MatchmakingFight) _reporter.Begin(match);
    SetCurrentMatchData(std::make_shared<MatchData>(match));
}

PendingReport MatchHandler::SubmitResult(MatchResult result, bool isReportingAbortedMatch) {
    const MatchData* match = CurrentMatchData();
    if (!match || (!match->MatchmakingFight && !isReportingAbortedMatch)) {
        // The reporter saves the rewards together with its report. A scripted fight has no report.
        if (match) _saves.SilentSave(DataSaveHandler::When::Soon);
        const auto nothing = std::make_shared<MatchReport>();
        nothing->IsDone = true;
        return nothing;
    }
    if (result == MatchResult::WIN && match->MatchmakingFight) _records.RecordWin();
    return _reporter.Submit(result, *match);
}

PendingReport MatchHandler::SendMatchReport(MatchResult result, const std::string& winnerId,
                                            const std::string& matchId) {
    return _reporter.Send(result, winnerId, matchId);
}

}
