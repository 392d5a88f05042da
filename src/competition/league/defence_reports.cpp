/*
 * Finds out how the player's defence did while others attacked it, and credits the result. The
 * checker requests a report at intervals for the time since the last credited one, and the service
 * builds it from the server's matches. The report waits as unseen until Apply credits it and moves
 * the start of the next period. LastTimeOfflineFightsChecked decides both where a request starts
 * and whether a report is still valid.
 */
#include "defence_reports.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/endpoints/match_backend.hpp"
#include "backend/time_sync_service.hpp"
#include "military/records/military_data.hpp"
#include "military/services/battle_experience.hpp"

static constexpr int getMatchesLimit = 1000;
// Used for the experience of all defended fights, whatever the attacker's league is.
static constexpr int defenceReferenceLeague = 3;

void OfflineFightsService::GetOfflineFights(engine::DateTime startDate, engine::DateTime endDate,
                                            engine::DeferredCallback<std::optional<OfflineFightsWithinTime>> onAnswer) {
    // Captures copies, because it runs after this method has returned. It does not use the
    // service, so a failure is reported even if the service is gone.
    const auto onError = [=](const RequestError& error) {
        engine::LogError("Failed to load matches frome " + startDate.ToText() + " to " + endDate.ToText() +
                         ". Message: " + error.message);
        onAnswer(std::nullopt);
    };
    const auto onMatches = [=, self = engine::Ref(this)](const MatchResultResponse& answer) {
        // A refused answer takes the same way as a failed request, so the caller gets an empty
        // value for both.
        if (!answer.success) onError({"refused"});
        else if (self) onAnswer(self->sumUp(answer, {startDate, endDate}));
    };
    _matches.GetMatches(startDate.ToUnixMilliseconds(), endDate.ToUnixMilliseconds(), 0, getMatchesLimit)
        .Then(onMatches, onError);
}

// The report comes in with its dates set and its counts at zero, and is returned filled.
OfflineFightsWithinTime OfflineFightsService::sumUp(const MatchResultResponse& answer,
                                                    OfflineFightsWithinTime report) const {
    const std::string player = _user.UserId();
    for (const Match& match : answer.matches) {
        const bool isDecided = match.winner && !match.winner->userID.empty();
        // Skips fights in which the player was not the one attacked, and fights without a winner.
        if (match.opponent.userID != player || !isDecided) continue;
        const bool hasHeld = match.winner->userID == player;
        // The condition picks one of the two counters itself, not a copy, so the increment changes
        // the report.
        ++(hasHeld ? report.FightsWon : report.FightsLost);
        report.EarnedLeaguePoints += hasHeld ? match.scoreWinner : match.scoreLoser;
    }
    report.EarnedExperience = report.FightsWon * _experience.CalculateExperience(true, 1, defenceReferenceLeague) +
                              report.FightsLost * _experience.CalculateExperience(false, 1, defenceReferenceLeague);
    return report;
}

void OfflineFightsChecker::Tick(float) {
    const engine::DateTime now = _clock.UtcNow();
    // The wait counts from the request and not from the answer. After a request at 12:00:00 the
    // next one goes out at 12:01:00, or, if the answer takes 90 seconds, at the first tick after
    // it.
    if (_isChecking || now < _checkAllowedDateTime) return;
    _checkAllowedDateTime = now + engine::TimeSpan::FromSeconds(SecondsToWaitAfterLastCheck);
    _isChecking = true;
    // The start only moves when a report is credited, so each request covers the whole uncredited
    // period, and its report can replace the unseen one instead of being added to it.
    _fights.GetOfflineFights(_profile.LastTimeOfflineFightsChecked, now, {this, &OfflineFightsChecker::onAnswer});
}

void OfflineFightsChecker::onAnswer(const std::optional<OfflineFightsWithinTime>& report) {
    // Reset for failures too, or no further check would ever start.
    _isChecking = false;
    // A failed or outdated answer leaves the unseen report as it is. A valid one without fights
    // clears it.
    if (report && !isOutdated(*report)) setUnseen(report->FightsTotal() > 0 ? report : std::nullopt);
}

// True if another report has been credited since this one was requested, because both can have the same fights.
bool OfflineFightsChecker::isOutdated(const OfflineFightsWithinTime& report) const {
    // Suppose two reports both start at 10:00 and the first, which ends at 12:00, is credited. The
    // stored time is then 12:00, and the second is dropped because 10:00 is earlier.
    return report.StartDate < *_profile.LastTimeOfflineFightsChecked;
}

// The next report starts at the end of this one, and not at the current time. Otherwise the fights in between would be
// missing.
void OfflineFightsChecker::Apply(OfflineFightsWithinTime report) {
    // This also stops the same report from being credited twice, since the first call moves the
    // stored time to its end.
    if (isOutdated(report)) return;
    _profile.LastTimeOfflineFightsChecked = report.EndDate;
    _experience.AddBattleExperience(report.EarnedExperience);
    _profile.DefenderWins += report.FightsWon;
    setUnseen(std::nullopt);
}

void OfflineFightsChecker::setUnseen(const std::optional<OfflineFightsWithinTime>& report) {
    // Set before the status flag, so that whoever reacts to the flag already finds the matching
    // report.
    _unseen = report;
    _status.UnseenOfflineFights = report.has_value();
}
