#include "data_save_handler.hpp"

#include "backend/time_sync_service.hpp"
#include "engine/core/application.hpp"
#include "foundation/async_processor.hpp"

using namespace engine;
using Waiting = RequestHandler::Waiting;

DataSaveHandler::DataSaveHandler(RemoteSaveLoadService& saves, SaveGameService& server,
                                 const Repositories& repositories, const TimeSyncService& clock,
                                 Application& application, AsyncProcessor& processor, SaveProcessStartedSignal& started,
                                 SaveProcessFinishedSignal& finished)
    : _saves(saves),
      _server(server),
      _repositories(repositories),
      _clock(clock),
      _application(application),
      _processor(processor),
      _started(started),
      _pauses(application.OnPaused.Subscribe({this, &DataSaveHandler::onPaused})),
      _successes(saves.OnSavingSucceeded.Subscribe([&finished] { finished(SaveResult::Succeeded); })),
      _failures(saves.OnSavingFailed.Subscribe([&finished](const RequestError&) { finished(SaveResult::Failed); })) {}

std::optional<Request<SaveGameResponse>> DataSaveHandler::Save(Shown shown) {
    if (!AllowSave || _isInFight) return std::nullopt;
    collect();
    if (shown == Shown::Yes) _started.Notify(typeid(*this));
    if (_repositories.Unreadable.empty()) return _saves.Save();
    // The rest is kept, but neither the player nor a purchase may rely on it.
    _saves.SaveSync(Waiting::No);
    return _saves.FailToSave(SerializationKey(*_repositories.Unreadable.begin()) + " cannot be read, and is not saved");
}

void DataSaveHandler::SilentSave(When when) {
    if (when == When::Soon) {
        _processor.Start(saveSoon());
    } else if (AllowSave) {
        collect();
        _saves.SaveSync(Waiting::No);
    }
}

Routine DataSaveHandler::saveSoon() {
    co_await Seconds(0.5);
    SilentSave(When::Now);
}

void DataSaveHandler::SetInFight(bool isInFight) {
    if (std::exchange(_isInFight, isInFight) && !isInFight) Save(Shown::No);
}

void DataSaveHandler::onPaused(bool isPaused) {
    _pausedAt = isPaused ? std::optional(_clock.UtcNow()) : std::nullopt;
    _isHiddenAndSaved = isPaused && saveAndWait() && !_application.IsQuitting();
}

// A window that was hidden for days has nothing new, and must not undo what was played elsewhere since.
void DataSaveHandler::Dispose() {
    if (!_isHiddenAndSaved) saveAndWait();
}

bool DataSaveHandler::saveAndWait() {
    if (!AllowSave) return false;
    _server.SaveGameSync(SaveDateKey, lastPlayed().ToBinary(), Waiting::UntilSent);
    collect();
    return _saves.SaveSync(Waiting::UntilSent);
}

void DataSaveHandler::collect() {
    OnStamp.Notify(typeid(*this), lastPlayed());  // in UTC: one local hour of a year comes twice
    _repositories.SaveData();
}

// A game that is closed while it is hidden has earned nothing since the pause: that is paid at the next start.
DateTime DataSaveHandler::lastPlayed() const { return _pausedAt.value_or(_clock.UtcNow()); }
