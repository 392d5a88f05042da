#include "match_handler.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/endpoints/match_backend.hpp"
#include "backend/save/data_save_handler.hpp"
#include "battle/bridge/fight_observer.hpp"
#include "foundation/async_processor.hpp"
#include "match_progress.hpp"
#include "military/records/military_data.hpp"
#include "military/services/military_service.hpp"
#include "opponent_search.hpp"
#include "profile/alias.hpp"
#include "rigged_fights.hpp"

namespace SFL::Clashes::Matchmaking {

MatchReporter::MatchReporter(MatchBackend& backend, Data::MatchProgressHandler& progress, AsyncProcessor& processor)
    : _backend(backend), _progress(progress), _processor(processor) {
    _abandonedMatches = progress.OnAbandonedMatch.Subscribe(this, [this](const MatchDeviceProgressData& match) {
        Send(MatchResult::LOSS, match.OpponentId, match.MatchId);
    });
}

PendingReport MatchReporter::Send(MatchResult result, const std::string& winnerId, const std::string& matchId) {
    _progress.FinishMatch(matchId);
    const auto report = std::make_shared<MatchReport>();
    _processor.Start(send(report, result == MatchResult::WIN, winnerId, matchId));
    return report;
}

engine::Routine MatchReporter::send(std::shared_ptr<MatchReport> report, bool hasWon, std::string winnerId,
                                    std::string matchId) {
    while (true) {
        const auto request = _backend.FinishMatch(matchId, winnerId);
        co_await request;
        if (!request->Failure) {
            report->Points = hasWon ? request->Answer.match.scoreWinner : request->Answer.match.scoreLoser;
            report->IsDone = true;
            co_return;
        }
        co_await engine::Seconds(RetrySeconds);
    }
}

MatchHandler::MatchHandler(OpponentSearch& search, MatchReporter& reporter, Data::MatchProgressHandler& progress,
                           const RiggedFightService& riggedFights, Communication::GlobalFightParameters& parameters,
                           RiggedAISettings& riggedAI, const Communication::GlobalFightObserver& observer,
                           const MilitaryService& military, MilitaryData& profile, const ConfigService& config,
                           const BackendUser& user, const PlayerAliasViewModel& alias, AliasNeededSignal& aliasNeeded,
                           DataSaveHandler& saves)
    : _search(search),
      _reporter(reporter),
      _progress(progress),
      _riggedFights(riggedFights),
      _parameters(parameters),
      _riggedAI(riggedAI),
      _observer(observer),
      _military(military),
      _profile(profile),
      _config(config),
      _user(user),
      _alias(alias),
      _aliasNeeded(aliasNeeded),
      _saves(saves),
      _opponents(search.OnFound.Subscribe({this, &MatchHandler::publish})) {}

void MatchHandler::SearchForMatch() {
    if (_search.IsRunning()) return;
    OnFightRequested();
    if (_parameters.RiggedFightType != RiggedFightType::Unset) startRiggedMatch();
    else if (_alias.HasAlias()) startDefaultMatch();
    else _aliasNeeded();
}

void MatchHandler::CancelMatch() { _search.Cancel(); }

bool MatchHandler::hasKnownCard(const MilitaryDeckData& deck) const {
    if (std::ranges::any_of(deck.MandatoryCards, [this](const std::string& id) { return _military.IsKnown(id); }))
        return true;
    engine::LogError("The attack deck has no card that can be played.");
    return false;
}

void MatchHandler::startRiggedMatch() {
    _parameters.IsCastleHealthOverriden = false;
    const MatchData match = _riggedFights.CreateRiggedMatchData(_parameters, _military.GetOffenseDeck(), _riggedAI);
    if (!hasKnownCard(match.AttackerDeck)) return;
    OnSearchStarted();
    publish(match);
}

void MatchHandler::startDefaultMatch() {
    if (!hasKnownCard(_military.GetOffenseDeck())) return;
    writeDefaultParameters();
    OnSearchStarted();
    _search.Start();
}

void MatchHandler::writeDefaultParameters() {
    _parameters.AiDrawType = DrawType::NORMAL;
    _parameters.PlayerDrawType = DrawType::NORMAL;
    _parameters.IsCastleHealthOverriden = false;
    _parameters.CanDiscardChest = true;
    _parameters.CanConcedeFight = true;
    _parameters.CastleDamageModifier = 1;
    _parameters.CastleHealthModifier = 1;
    _parameters.DefenderManaUnlocked = _config.ClashStartManacrystal();
    _parameters.DefenderStartMana = _config.ClashStartMana();
    _parameters.DefenderMayOnlyDrawPredefinedCards = false;
    _parameters.UseAITurnSkip = true;
    _parameters.UseAIRandomizers = true;
    _parameters.DefendersUnitsDieOnFatalCampBlow = false;
    _parameters.AttackerStartMana = _config.ClashStartMana();
    _riggedAI.BlockedLaneIds = std::vector<int>();
    _riggedAI.IsAIRigged = false;
}

void MatchHandler::publish(const MatchData& match) {
    _saves.SilentSave(DataSaveHandler::When::Now);  // saved now, because nothing is saved during a fight
    if (match.MatchmakingFight) _progress.StartMatch(match.MatchId, match.OpponentId);
    SetCurrentMatchData(std::make_shared<MatchData>(match));
}

PendingReport MatchHandler::SubmitResult(MatchResult result, bool isReportingAbortedMatch) {
    const MatchData* match = CurrentMatchData();
    if (!match || (!match->MatchmakingFight && !isReportingAbortedMatch)) {
        const auto nothing = std::make_shared<MatchReport>();
        nothing->IsDone = true;
        return nothing;
    }
    const bool hasWon = result == MatchResult::WIN;
    if (hasWon && match->MatchmakingFight) recordWin();
    // The server counts the result from now on. So the rewards are saved now, and not only when the result page is
    // closed.
    _saves.SilentSave(DataSaveHandler::When::Now);
    return SendMatchReport(result, hasWon ? _user.UserId() : match->OpponentId, match->MatchId);
}

PendingReport MatchHandler::SendMatchReport(MatchResult result, const std::string& winnerId,
                                            const std::string& matchId) {
    return _reporter.Send(result, winnerId, matchId);
}

void MatchHandler::recordWin() {
    _profile.AttackerWins += 1;
    _profile.RecordTimeLeftOverAfterWin(*_observer.FightTimePercentile * _config.ClashGameTime());
    if (*_observer.SiegeCampHealthPercent == 1) _profile.WinsWithoutDamage += 1;
}

}
