#include "match_progress.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/time_sync_service.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/text_tools.hpp"

namespace SFL::Data {

static constexpr double minReloadSeconds = 1;
static constexpr double maxReloadSeconds = 60;

void MatchProgressHandler::Initialize() {
    engine::LogInfo("MatchProgressHandler: Initialize");
    enqueue([this](const MatchProgressData& progress) { checkMatchProgress(progress); });
}

void MatchProgressHandler::checkMatchProgress(const MatchProgressData& progress) {
    engine::LogInfo("MatchProgressHandler: CheckMatchProgressCallback");
    const auto running = progress.RunningMatches.find(_device.Id());
    if (running == progress.RunningMatches.end()) {
        engine::LogInfo("MatchProgressHandler: No Match in Progress!");
        return;
    }
    engine::LogInfo("MatchProgressHandler: Match in Progress! Reporting Loss");
    OnAbandonedMatch(running->second);
}

void MatchProgressHandler::StartMatch(const std::string& matchId, const std::string& opponentId) {
    engine::LogInfo(Format("MatchProgressHandler: StartMatch DEVICE[{0}] MATCH[{1}] OPPONENT[{2}]", _device.Id(),
                           matchId, opponentId));
    enqueue([this, matchId, opponentId](MatchProgressData& progress) {
        progress.RunningMatches[_device.Id()] = {matchId, opponentId, _clock.UtcNow().Ticks()};
        _repository.SaveToBackendSync(RequestHandler::Waiting::No);
    });
}

void MatchProgressHandler::FinishMatch(const std::string& matchId) {
    engine::LogInfo(Format("MatchProgressHandler: FinishMatch DEVICE[{0}]", _device.Id()));
    enqueue([this, matchId](MatchProgressData& progress) {
        const auto running = progress.RunningMatches.find(_device.Id());
        if (running == progress.RunningMatches.end() || running->second.MatchId != matchId) return;
        progress.RunningMatches.erase(running);
        _repository.SaveToBackendSync(RequestHandler::Waiting::No);
    });
}

void MatchProgressHandler::enqueue(Operation operation) {
    _operations.push_back(std::move(operation));
    if (_operations.size() == 1) _processor.Start(work());
}

// If the record cannot be read, it may never become readable. So the pauses between the attempts grow.
engine::Routine MatchProgressHandler::work() {
    double reloadSeconds = minReloadSeconds;
    while (!_operations.empty()) {
        const auto loading = _repository.LoadFromBackend();
        co_await loading;
        if (loading->Failure) {
            co_await engine::Seconds(reloadSeconds);
            reloadSeconds = std::min(2 * reloadSeconds, maxReloadSeconds);
            continue;
        }
        engine::Guard(typeid(*this), [&] { _operations.front()(_repository.Data()); });
        _operations.pop_front();
    }
}

}
