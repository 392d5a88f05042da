#pragma once
#include "engine/records/date_time.hpp"
#include "remote_save_load_service.hpp"

namespace engine {
class Application;
}
class AsyncProcessor;
class TimeSyncService;

// Raised when a save begins that is shown to the player, and when any save has ended that waits for the server's
// answer.
enum class SaveResult { Succeeded, Failed };
struct SaveProcessStartedSignal : engine::Event<> {};
struct SaveProcessFinishedSignal : engine::Event<SaveResult> {};

// The only class that saves the game: on request, after a fight, at a pause and at the end.
class DataSaveHandler : public engine::Object, public engine::Hooks {
public:
    static constexpr auto SaveDateKey = "SaveDate";  // when the player last left the game, on any device

    DataSaveHandler(RemoteSaveLoadService& saves, SaveGameService& server, const Repositories& repositories,
                    const TimeSyncService& clock, engine::Application& application, AsyncProcessor& processor,
                    SaveProcessStartedSignal& started, SaveProcessFinishedSignal& finished);

    enum class Shown { No, Yes };
    // Waits for the server's answer; returns no request during a fight or while saving is blocked.
    std::optional<Request<SaveGameResponse>> Save(Shown shown);
    std::optional<Request<SaveGameResponse>> SaveInFight(Shown shown = Shown::No);  // also during a fight

    enum class When { Now, Soon };
    // Saves without reporting success. If this save or the one at a pause fails, Save repeats it after some seconds.
    void SilentSave(When when);
    bool IsRepeating() const { return _isRepeating; }

    bool AllowSave = true;
    void SetInFight(bool isInFight);
    bool IsInFight() const { return _isInFight; }

    // Raised before every save, with the time up to which the kingdom's earnings are included.
    engine::Event<engine::DateTime> OnStamp;

private:
    void Dispose() override;
    engine::Routine saveSoon();
    bool maySave() const;
    void repeatSoon();
    engine::Routine repeat();
    void onPaused(bool isPaused);
    bool saveAndWait();
    void collect();
    engine::DateTime lastPlayed() const;

    RemoteSaveLoadService& _saves;
    SaveGameService& _server;
    const Repositories& _repositories;
    const TimeSyncService& _clock;
    const engine::Application& _application;
    AsyncProcessor& _processor;
    SaveProcessStartedSignal& _started;
    bool _isInFight = false;
    bool _isRepeating = false;
    std::optional<engine::DateTime> _pausedAt;
    bool _isHiddenAndSaved = false;
    engine::Subscription _pauses, _successes, _failures;
};
