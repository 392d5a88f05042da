#pragma once
#include "engine/records/date_time.hpp"
#include "remote_save_load_service.hpp"

namespace engine {
class Application;
}
class AsyncProcessor;
class LaterRestart;
class TimeSyncService;

// Raised when a save begins that is shown to the player, and when any save has ended that waits for the server's
// answer.
enum class SaveResult { Succeeded, Failed };
struct SaveProcessStartedSignal : engine::Event<> {};
struct SaveProcessFinishedSignal : engine::Event<SaveResult> {};

// Whether the game may be saved.
enum class SaveState {
    Open,    // the game may save
    Hidden,  // the window was hidden since the last save, so there is nothing new to save
    Held,  // after a long pause the game saves only on this device, until it knows whether another one has saved since
    Overtaken  // another device has saved since; this game saves no more, and restarts with that progress
};

// Saves the running game: on request, after a fight, at a pause and at the end.
class DataSaveHandler : public engine::Object, public engine::Hooks {
public:
    static constexpr auto SaveDateKey = "SaveDate";  // when the player last left the game, on any device

    DataSaveHandler(RemoteSaveLoadService& saves, SaveGameService& server, const Repositories& repositories,
                    const TimeSyncService& clock, engine::Application& application, AsyncProcessor& processor,
                    LaterRestart& restart, SaveProcessStartedSignal& started, SaveProcessFinishedSignal& finished);

    enum class Shown { No, Yes };
    // Waits for the server's answer; returns no request during a fight or while the game may not be saved.
    std::optional<Request<SaveGameResponse>> Save(Shown shown);
    std::optional<Request<SaveGameResponse>> SaveInFight(Shown shown = Shown::No);  // saves even during a fight

    enum class When { Now, Soon };
    // Saves without reporting success. If this save or the one at a pause fails, Save repeats it after some seconds.
    void SilentSave(When when);
    void SaveOnce();  // without reporting anything; after a failure it is left to the next save
    bool IsRepeating() const { return _isRepeating; }

    // During a fight Save does nothing. The end of the fight saves the game.
    void SetInFight(bool isInFight);
    bool IsInFight() const { return _isInFight; }

    SaveState State() const { return _state; }
    void Hold();
    void Release();
    void GiveWay();  // another device has saved since

    // False while a record of the save game cannot be read. What the player gets for it would be lost.
    bool SavesAllRecords() const { return _repositories.FirstUnreadable().empty(); }

    // Raised before every save, with the time up to which the kingdom's earnings are included.
    engine::Event<engine::DateTime> OnStamp;
    // Raised when the server has a save that lacks no record, with the Increment of its container.
    engine::Event<std::int64_t> OnWholeSave;

private:
    void Dispose() override;
    engine::Routine saveSoon();
    bool maySave() const;
    void repeatSoon();
    engine::Routine repeat();
    void onPaused(bool isPaused);
    void onArrived(std::int64_t save);
    bool saveAndWait();
    void keepWhatIsHeld();
    void onCollecting();
    bool collect();
    void writeRecords();
    engine::DateTime lastPlayed() const;

    RemoteSaveLoadService& _saves;
    SaveGameService& _server;
    const Repositories& _repositories;
    const TimeSyncService& _clock;
    const engine::Application& _application;
    AsyncProcessor& _processor;
    LaterRestart& _restart;
    SaveProcessStartedSignal& _started;
    SaveState _state = SaveState::Open;
    bool _isInFight = false;
    bool _isRepeating = false;
    std::optional<engine::DateTime> _pausedAt;
    engine::Subscription _pauses, _arrivals, _overtakings, _collections, _successes, _failures;
};
