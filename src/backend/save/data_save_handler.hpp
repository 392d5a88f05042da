#pragma once
#include "engine/records/date_time.hpp"
#include "remote_save_load_service.hpp"

namespace engine {
class Application;
}
class AsyncProcessor;
class TimeSyncService;

// A save that the player is shown has begun; a save that the server answers has ended, shown or not.
enum class SaveResult { Succeeded, Failed };
struct SaveProcessStartedSignal : engine::Event<> {};
struct SaveProcessFinishedSignal : engine::Event<SaveResult> {};

// The only class that saves the game: when asked to, after a fight, at a pause and at the end.
class DataSaveHandler : public engine::Object, public engine::Hooks {
public:
    static constexpr auto SaveDateKey = "SaveDate";  // when the player has last left the game, on any device

    DataSaveHandler(RemoteSaveLoadService& saves, SaveGameService& server, const Repositories& repositories,
                    const TimeSyncService& clock, engine::Application& application, AsyncProcessor& processor,
                    SaveProcessStartedSignal& started, SaveProcessFinishedSignal& finished);

    enum class Shown { No, Yes };
    std::optional<Request<SaveGameResponse>> Save(Shown shown);  // answered; none in a fight

    enum class When { Now, Soon };
    // Nobody hears of its success. If it fails, or the save at a pause does, an answered save repeats it soon.
    void SilentSave(When when);
    bool IsRepeating() const { return _isRepeating; }

    bool AllowSave = true;
    void SetInFight(bool isInFight);
    bool IsInFight() const { return _isInFight; }

    // Before every save: up to this moment the kingdom has earned what it holds.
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
