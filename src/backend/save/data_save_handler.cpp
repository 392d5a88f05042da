#include "data_save_handler.hpp"

#include "backend/time_sync_service.hpp"
#include "engine/core/application.hpp"
#include "foundation/async_processor.hpp"

using namespace engine;
using Waiting = RequestHandler::Waiting;

static constexpr double repeatAfterSeconds = 3;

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
    return _isInFight ? std::nullopt : SaveInFight(shown);
}

std::optional<Request<SaveGameResponse>> DataSaveHandler::SaveInFight(Shown shown) {
    if (!maySave()) return std::nullopt;
    collect();
    if (shown == Shown::Yes) _started();
    if (_repositories.FirstUnreadable().empty()) return _saves.Save();
    // The readable records are saved, but the save counts as failed, so that the player is warned and no purchase
    // relies on it.
    _saves.SaveSync(Waiting::No);
    return _saves.FailToSave(_repositories.FirstUnreadable() + " cannot be read, and is not saved");
}

void DataSaveHandler::SilentSave(When when) {
    if (when == When::Soon) {
        _processor.Start(saveSoon());
    } else if (maySave()) {
        collect();
        _saves.SaveSync(Waiting::No, {this, &DataSaveHandler::repeatSoon});
        if (!_repositories.FirstUnreadable().empty()) repeatSoon();
    }
}

// After the machine has slept, saving waits until the SaveSyncer has checked for newer progress on another device.
bool DataSaveHandler::maySave() const { return AllowSave && !_application.IsWakingUp(); }

void DataSaveHandler::repeatSoon() {
    if (_application.IsQuitting() || std::exchange(_isRepeating, true)) return;
    _processor.Start(repeat());
}

// The processor runs the routine, and outlives this handler.
Routine DataSaveHandler::repeat() {
    const Ref self(this);
    co_await Seconds(repeatAfterSeconds);
    if (!self) co_return;
    if (const auto saving = Save(Shown::No)) {
        const Request<SaveGameResponse> request = *saving;
        co_await request;
    }
    if (self) _isRepeating = false;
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
    _isHiddenAndSaved = false;
    if (!isPaused || !maySave()) return;
    const bool isSaved = saveAndWait();
    _isHiddenAndSaved = isSaved && !_application.IsQuitting();
    if (!isSaved || !_repositories.FirstUnreadable().empty()) repeatSoon();
}

// A window that was hidden since its last save has nothing new to save, and must not replace newer progress from
// another device.
void DataSaveHandler::Dispose() {
    if (_isHiddenAndSaved || !maySave()) return;
    if (!saveAndWait()) LogError("The last save has failed: what was played since the save before it may be lost.");
}

bool DataSaveHandler::saveAndWait() {
    _server.SaveGameSync(SaveDateKey, lastPlayed().ToBinary(), Waiting::UntilSent);
    collect();
    return _saves.SaveSync(Waiting::UntilSent);
}

void DataSaveHandler::collect() {
    OnStamp(lastPlayed());  // in UTC, as one local hour occurs twice when summer time ends
    _repositories.SaveData();
}

// A game that is closed while it is hidden was last played at the pause. What the towns earn from then on is paid at
// the next start.
DateTime DataSaveHandler::lastPlayed() const { return _pausedAt.value_or(_clock.UtcNow()); }
