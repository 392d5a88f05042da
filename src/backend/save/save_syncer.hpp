#pragma once
#include "data_save_handler.hpp"
#include "foundation/observable.hpp"

class Connection;
class IRestartService;

// Checks after a long pause whether the player has played on another device, and then restarts the game to load that
// progress. Saving is blocked until the check is done.
class SaveSyncer : public engine::Object, public engine::Hooks {
public:
    SaveSyncer(DataSaveHandler& handler, RemoteSaveLoadService& saves, SaveGameService& server, TimeSyncService& clock,
               const Connection& connection, engine::Application& application, AsyncProcessor& processor,
               IRestartService& restart);

    Observable<bool> IsChecking;  // the game is covered while this is true

private:
    void onPaused(bool isPaused);
    bool isLongAgo() const;
    void onTimeSynced();
    void onTimeSyncError();
    engine::Routine syncAgain();
    void holdSaves(bool holds);
    engine::Routine check();

    DataSaveHandler& _handler;
    RemoteSaveLoadService& _saves;
    SaveGameService& _server;
    TimeSyncService& _clock;
    const Connection& _connection;
    AsyncProcessor& _processor;
    IRestartService& _restart;
    engine::DateTime _timeOfOnPause;
    bool _holdsSaves = false;
    bool _waitsToSyncAgain = false;
    engine::Subscription _pauses, _synced, _syncFailed;
};
