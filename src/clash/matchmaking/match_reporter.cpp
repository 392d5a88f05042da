/*
 * Turns decided matches into deeds and carries them to the server. Submit works out the winner's
 * id and hands over to Send, which creates the shared MatchReport and begins a deed. The deed
 * service then runs send, which saves, reports to the server and fills in that same MatchReport.
 * The map _reports joins both ends by match id, and giveUp looks into it to learn whether an
 * abandoned match has a result already. WinRecorder stands apart and writes straight into the
 * player's records.
 */
#include "match_reporter.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/endpoints/match_backend.hpp"
#include "battle/bridge/fight_observer.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/config_service.hpp"
#include "match_progress.hpp"
#include "military/records/military_data.hpp"

template struct engine::RecordText<SFL::Clashes::Matchmaking::DecidedMatch>;

namespace SFL::Clashes::Matchmaking {

MatchReporter::MatchReporter(DeedService& deeds, MatchBackend& backend, Data::MatchProgressHandler& progress,
                             const BackendUser& user, AsyncProcessor& processor)
    : _deeds(deeds), _backend(backend), _progress(progress), _user(user) {
    deeds.Register(*this, &MatchReporter::send);
    _abandonedMatches = progress.OnAbandonedMatch.Subscribe(
        this, [this, &processor](const MatchDeviceProgressData& match) { processor.Start(giveUp(match)); });
}

void MatchReporter::Begin(const MatchData& match) { _progress.StartMatch(match.MatchId, match.OpponentId); }

// Any result other than WIN names the opponent as the winner.
PendingReport MatchReporter::Submit(MatchResult result, const MatchData& match) {
    return Send(result, result == MatchResult::WIN ? _user.UserId() : match.OpponentId, match.MatchId);
}

PendingReport MatchReporter::Send(MatchResult result, const std::string& winnerId, const std::string& matchId) {
    // The entry must exist before the deed begins, because giveUp takes a missing entry to mean
    // that the match has no result.
    reportOf(matchId);
    _deeds.Begin(DecidedMatch{matchId, winnerId, result == MatchResult::WIN});
    return _reports[matchId];
}

// Creates the report on first use, so Send and send may come in either order, as for a deed left
// from an earlier start. Entries are not removed, and the map holds pointers, so the reference
// stays valid while other matches are added.
MatchReport& MatchReporter::reportOf(const std::string& matchId) {
    std::shared_ptr<MatchReport>& report = _reports[matchId];
    if (!report) report = std::make_shared<MatchReport>();
    return *report;
}

// The result of an abandoned match may have been saved already. The reports of all saved results have begun after a
// frame.
engine::Routine MatchReporter::giveUp(MatchDeviceProgressData match) {
    co_await engine::NextFrame();
    if (!_reports.contains(match.MatchId)) Send(MatchResult::LOSS, match.OpponentId, match.MatchId);
}

// The record of the running match is removed when the result is saved, or else when the server knows the result. So the
// next start never takes a decided match for an abandoned one.
engine::Routine MatchReporter::send(Deed<DecidedMatch> match) {
    constexpr int attempts = 5;
    MatchReport& report = reportOf(match.MatchId);
    // Kept until the end, because its failure decides which of the two calls of
    // _progress.FinishMatch runs.
    const auto saving = _deeds.Save(match);
    co_await saving;
    if (!saving->Failure) _progress.FinishMatch(match.MatchId);
    // Tries five times with a pause after each failure. If all fail, the deed is left unfinished
    // and IsDone stays false.
    for (int attempt = 0; attempt < attempts; ++attempt) {
        const auto request = _backend.FinishMatch(match.MatchId, match.WinnerId, match.Id);
        co_await request;
        if (!request->Failure) {
            // The server answers with the points of both sides, and HasWon picks the player's own.
            report.Points = match.HasWon ? request->Answer.match.scoreWinner : request->Answer.match.scoreLoser;
            report.IsDone = true;
            if (saving->Failure) _progress.FinishMatch(match.MatchId);
            _deeds.Finish(match.Id);
            co_return;
        }
        co_await engine::Seconds(RetrySeconds);
    }
}

void WinRecorder::RecordWin() {
    _profile.AttackerWins += 1;
    // Scales the observed share by the configured length of a fight: a share of 0.25 and a length
    // of 180 record 45.
    _profile.RecordTimeLeftOverAfterWin(*_observer.FightTimePercentile * _config.ClashGameTime());
    // Only exactly full health counts, so 0.99 does not.
    if (*_observer.SiegeCampHealthPercent == 1) _profile.WinsWithoutDamage += 1;
}

}
