#pragma once
#include "data_save_handler.hpp"
#include "foundation/observable.hpp"

class Connection;

// Checks after a long pause whether the player has played on another device, and then restarts the game to load that
// progress. Saving is blocked until the check is done.
class SaveSyncer : public engine::Object, public engine::Hooks {
public:
    SaveSyncer(DataSaveHandler& handler, RemoteSaveLoadService& saves, SaveGameService& server, TimeSyncService& clock,
               const Connection& connection, engine::Application& application, AsyncProcessor& processor);

    Observable<bool> IsChecking;  // the game is covered while this is true

private:
    void onPaused(bool isPaused);
    bool isLongAgo() const;
    void onTimeSynced();
    void onTimeSyncError();
    engine::Routine syncAgain();
    bool holdsSaves() const { return _handler.State() == SaveState::Held; }
    void holdSavesIfLongAgo();
    engine::Routine check();

    DataSaveHandler& _handler;
    RemoteSaveLoadService& _saves;
    SaveGameService& _server;
    TimeSyncService& _clock;
    const Connection& _connection;
    AsyncProcessor& _processor;
    engine::DateTime _timeOfOnPause;
    bool _waitsToSyncAgain = false;
    engine::Subscription _pauses, _synced, _syncFailed;
};
