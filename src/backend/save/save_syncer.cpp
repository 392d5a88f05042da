#include "save_syncer.hpp"

#include "backend/connection.hpp"
#include "backend/time_sync_service.hpp"
#include "engine/core/application.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/text_tools.hpp"

using namespace engine;

// Shorter pauses are not checked. Two dates that differ by less mean the same pause.
static const TimeSpan restartOffset = TimeSpan::FromSeconds(60);
static constexpr double syncAgainAfterSeconds = 3;

SaveSyncer::SaveSyncer(DataSaveHandler& handler, RemoteSaveLoadService& saves, SaveGameService& server,
                       TimeSyncService& clock, const Connection& connection, Application& application,
                       AsyncProcessor& processor)
    : _handler(handler),
      _saves(saves),
      _server(server),
      _clock(clock),
      _connection(connection),
      _processor(processor),
      _timeOfOnPause(clock.UtcNow()),
      _pauses(application.OnPaused.Subscribe({this, &SaveSyncer::onPaused})) {}

void SaveSyncer::onPaused(bool isPaused) {
    if (holdsSaves()) return;  // saves are still blocked because of the pause before this one, so nothing was saved now
    if (isPaused) {
        _timeOfOnPause = _clock.UtcNow();
    } else if (_clock.IsSynced()) {
        onTimeSynced();
    } else {
        holdSavesIfLongAgo();
        _synced = _clock.OnTimeSynced.Subscribe({this, &SaveSyncer::onTimeSynced});
        _syncFailed = _clock.OnTimeSyncError.Subscribe({this, &SaveSyncer::onTimeSyncError});
    }
}

bool SaveSyncer::isLongAgo() const {
    const TimeSpan passed = _clock.UtcNow() - _timeOfOnPause;
    return std::max(passed, -passed) >= restartOffset;
}

void SaveSyncer::holdSavesIfLongAgo() {
    if (isLongAgo()) _handler.Hold();
    else _handler.Release();
}

void SaveSyncer::onTimeSynced() {
    _synced.End();
    _syncFailed.End();
    holdSavesIfLongAgo();
    if (holdsSaves()) _processor.Start(check());
}

// Saving stays blocked: the server may hold newer progress from another device.
void SaveSyncer::onTimeSyncError() {
    if (holdsSaves() && !std::exchange(_waitsToSyncAgain, true)) _processor.Start(syncAgain());
}

// Tries again once network and server can be reached. The clock may have synced by itself by then.
Routine SaveSyncer::syncAgain() {
    const Ref self(this);
    do {
        co_await Seconds(syncAgainAfterSeconds);
        if (!self) co_return;
    } while (!_connection.IsConnected() || !_connection.IsServerReachable());
    _waitsToSyncAgain = false;
    if (!_clock.IsSynced()) _clock.SyncTime();
}

// The date alone is not enough: another device that is still playing, or has crashed, has saved the game without a
// date. If the check fails, the progress of this device is kept.
Routine SaveSyncer::check() {
    IsChecking = true;
    const auto date = _server.LoadGame<std::int64_t>(DataSaveHandler::SaveDateKey);
    co_await date;
    if (date->Failure)
        LogError("Loading data of type Int64 with key " + std::string(DataSaveHandler::SaveDateKey) +
                 " failed. ErrorMessage: " + date->Failure->message);
    else LogInfo(Format("Loading remote data of type {0}: '{1}'", "Int64", date->Answer.saveGame.value_or(0)));
    const DateTime lastLeft = DateTime::FromBinary(date->Answer.saveGame.value_or(0));
    // A date in the future was written by a wrong clock.
    const bool isPossible = lastLeft - _clock.UtcNow() <= restartOffset;
    bool isOutdated = !date->Failure && isPossible && lastLeft - _timeOfOnPause > restartOffset;
    if (!date->Failure && !isOutdated) {
        const auto stored = _saves.LookAtStored();
        co_await stored;
        isOutdated = !stored->Failure && stored->Answer.saveGame && _saves.IsOfAnotherDevice(*stored->Answer.saveGame);
    }
    IsChecking = false;
    if (isOutdated) co_return _handler.GiveWay();
    _handler.Release();
    _handler.SilentSave(DataSaveHandler::When::Now);
}
