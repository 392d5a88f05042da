/*
 * Keeps the game's clock by storing the server's time together with the reading of the real-time
 * counter at that moment. A sync asks the backend and ends either in SetServerTime or, after
 * several failures, in the error event. With AutoResync on, the end of a pause or a restored
 * connection starts a sync.
 */
#include "time_sync_service.hpp"

#include "connection.hpp"
#include "engine/core/application.hpp"
#include "engine/core/world.hpp"

using namespace engine;

static constexpr int retryAmount = 3;

TimeSyncService::TimeSyncService(TimeBackend& backend, Connection& connection, Application& application, World& world)
    : _backend(backend),
      _time(world.Clock()),
      _pauses(application.OnPaused.Subscribe({this, &TimeSyncService::onPaused})),
      _connectivity(connection.OnConnectivityChange.Subscribe({this, &TimeSyncService::onConnectivityChange})) {}

// If the server said 12:00:00 when the counter stood at 50, a counter of 80 gives 12:00:30.
DateTime TimeSyncService::UtcNow() const { return _serverTime + TimeSpan::FromSeconds(_time.Real - _realTimeOffset); }

bool TimeSyncService::Limit(DateTime& stored, TimeSpan longest) const {
    const DateTime latest = (stored.Kind() == DateTime::None ? Now() : UtcNow()) + longest;
    if (stored <= latest) return false;
    stored = latest;
    return true;
}

bool TimeSyncService::Limit(Observable<DateTime>& stored, TimeSpan longest) const {
    DateTime time = stored;
    const bool isCorrected = Limit(time, longest);
    stored = time;
    return isCorrected;
}

void TimeSyncService::SyncTime() {
    if (IsSyncing) return;
    // UtcNow still works during the sync and counts on from the previous base.
    _isSynced = false;
    ask();
    IsSyncing = true;
}

void TimeSyncService::SetServerTime(DateTime now) {
    _serverTime = now.ToUtc();
    // Must be stored along with the server's time, or time that has already passed would be
    // counted again.
    _realTimeOffset = _time.Real;
    _isSynced = true;
    IsSyncing = false;
    OnTimeSynced();
}

void TimeSyncService::ask() {
    _backend.GetTime().Then({this, &TimeSyncService::onAnswer}, {this, &TimeSyncService::onError});
}

void TimeSyncService::onAnswer(const GetTimeResponse& answer) {
    SetServerTime(DateTime::FromUnixMilliseconds(double(answer.time)));
}

// The retries are counted over several syncs: only giving up resets them.
void TimeSyncService::onError(const RequestError& error) {
    // Starting from 0, three failures each ask again and the fourth gives up, so a sync sends at
    // most four requests.
    const bool goesOn = _retries++ < retryAmount;
    LogError("Sync Time Error (" + error.message + (goesOn ? ") - Retry" : ") - Abbort"));
    if (goesOn) return ask();
    _retries = 0;
    IsSyncing = false;
    OnTimeSyncError();
}

void TimeSyncService::onPaused(bool isPaused) {
    if (!AutoResync) return;
    if (isPaused) _isSynced = false;
    else SyncTime();
}

void TimeSyncService::onConnectivityChange(const ConnectivityChangedEventArgs& connection) {
    if (AutoResync && connection.IsConnected && connection.IsServerReachable) SyncTime();
}
