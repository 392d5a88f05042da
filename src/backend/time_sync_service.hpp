#pragma once
#include "engine/core/routine.hpp"
#include "engine/records/date_time.hpp"
#include "foundation/observable.hpp"

namespace engine {
class Application;
class World;
}
class Connection;
class TimeBackend;
struct ConnectivityChangedEventArgs;
struct GetTimeResponse;
struct RequestError;

// The game clock: the server's time plus the real time that has passed since the server was asked. Rules never use the
// device's clock, as the player can change it.
class TimeSyncService : public engine::Object {
public:
    TimeSyncService(TimeBackend& backend, Connection& connection, engine::Application& application,
                    engine::World& world);

    // The time does not change within a frame.
    engine::DateTime Now() const { return UtcNow().ToLocal(); }
    engine::DateTime UtcNow() const;
    engine::DateTime Today() const { return Now().Date(); }
    double SecondsUntil(engine::DateTime utc) const { return std::max(0.0, (utc - UtcNow()).TotalSeconds()); }

    // Corrects a time from the save game that lies further ahead than its longest duration, which happens after a
    // session with a wrong clock. A date without a kind is compared with local time. Returns whether it had to be
    // corrected.
    bool Limit(engine::DateTime& stored, engine::TimeSpan longest = {}) const;
    bool Limit(Observable<engine::DateTime>& stored, engine::TimeSpan longest = {}) const;

    void SyncTime();  // does nothing while a sync is running; ends in one of the next two events
    engine::Event<> OnTimeSynced, OnTimeSyncError;
    void SetServerTime(engine::DateTime now);  // has the same effect as a successful sync

    bool IsSynced() const { return _isSynced; }
    Observable<bool> IsSyncing;
    bool AutoResync = false;  // syncs after a pause, and when the connection is back

private:
    void ask();
    void onAnswer(const GetTimeResponse& answer);
    void onError(const RequestError& error);
    void onPaused(bool isPaused);
    void onConnectivityChange(const ConnectivityChangedEventArgs& connection);

    TimeBackend& _backend;
    const engine::Time& _time;
    engine::DateTime _serverTime = engine::DateTime::UtcNow();  // UTC, which has no summer time
    double _realTimeOffset = _time.Real;
    bool _isSynced = false;
    int _retries = 0;
    engine::Subscription _pauses, _connectivity;
};
