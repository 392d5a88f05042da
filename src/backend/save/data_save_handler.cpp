#include "data_save_handler.hpp"

#include "backend/time_sync_service.hpp"
#include "engine/core/application.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/restart.hpp"

using namespace engine;
using Waiting = RequestHandler::Waiting;

static constexpr double repeatAfterSeconds = 3;

DataSaveHandler::DataSaveHandler(RemoteSaveLoadService& saves, SaveGameService& server,
                                 const Repositories& repositories, const TimeSyncService& clock,
                                 Application& application, AsyncProcessor& processor, LaterRestart& restart,
                                 SaveProcessStartedSignal& started, SaveProcessFinishedSignal& finished)
    : _saves(saves),
      _server(server),
      _repositories(repositories),
      _clock(clock),
      _application(application),
      _processor(processor),
      _restart(restart),
      _started(started),
      _pauses(application.OnPaused.Subscribe({this, &DataSaveHandler::onPaused})),
      _arrivals(saves.OnArrived.Subscribe({this, &DataSaveHandler::onArrived})),
      _overtakings(saves.OnOvertaken.Subscribe({this, &DataSaveHandler::GiveWay})),
      _collections(saves.OnCollecting.Subscribe({this, &DataSaveHandler::onCollecting})),
      _successes(saves.OnSavingSucceeded.Subscribe([&finished] { finished(SaveResult::Succeeded); })),
      _failures(saves.OnSavingFailed.Subscribe([&finished](const RequestError&) { finished(SaveResult::Failed); })) {
    restart.MustWait = [this] { return _isInFight || _state == SaveState::Held; };
}

std::optional<Request<SaveGameResponse>> DataSaveHandler::Save(Shown shown) {
    return _isInFight ? std::nullopt : SaveInFight(shown);
}

std::optional<Request<SaveGameResponse>> DataSaveHandler::SaveInFight(Shown shown) {
    if (!maySave()) return std::nullopt;
    const bool isCollected = collect();
    if (shown == Shown::Yes) _started();
    if (!isCollected) return _saves.FailToSave("A record cannot be written, so nothing is saved");
    if (SavesAllRecords()) return _saves.Save();
    // The readable records are saved, but the save counts as failed, so that the player is warned and no purchase
    // relies on it.
    _saves.SaveSync(Waiting::No);
    return _saves.FailToSave(_repositories.FirstUnreadable() + " cannot be read, and is not saved");
}

void DataSaveHandler::SilentSave(When when) {
    if (when == When::Soon) {
        _processor.Start(saveSoon());
    } else if (maySave()) {
        const bool isCollected = collect();
        if (isCollected) _saves.SaveSync(Waiting::No, {this, &DataSaveHandler::repeatSoon});
        if (!isCollected || !SavesAllRecords()) repeatSoon();
    }
}

void DataSaveHandler::SaveOnce() {
    if (maySave() && collect()) _saves.SaveSync(Waiting::No);
}

// While the machine wakes up, the SaveSyncer has not yet held the saves.
bool DataSaveHandler::maySave() const {
    return (_state == SaveState::Open || _state == SaveState::Hidden) && !_application.IsWakingUp();
}

void DataSaveHandler::Hold() {
    if (_state != SaveState::Overtaken) _state = SaveState::Held;
}

void DataSaveHandler::Release() {
    if (_state == SaveState::Held) _state = SaveState::Open;
}

void DataSaveHandler::GiveWay() {
    _state = SaveState::Overtaken;
    _restart.RestartApp();
}

void DataSaveHandler::onArrived(std::int64_t save) {
    if (SavesAllRecords()) OnWholeSave(save);
}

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
    const Ref self(this);
    co_await Seconds(0.5);
    if (self) SilentSave(When::Now);
}

void DataSaveHandler::SetInFight(bool isInFight) {
    if (std::exchange(_isInFight, isInFight) && !isInFight) Save(Shown::No);
}

void DataSaveHandler::onPaused(bool isPaused) {
    _pausedAt = isPaused ? std::optional(_clock.UtcNow()) : std::nullopt;
    if (_state == SaveState::Hidden) _state = SaveState::Open;
    if (_application.IsQuitting()) return;  // Dispose saves what the scenes store when they end, too
    if (isPaused) keepWhatIsHeld();
    if (!isPaused || !maySave()) return;
    const bool isSaved = saveAndWait();
    if (isSaved) _state = SaveState::Hidden;
    if (!isSaved || !SavesAllRecords()) repeatSoon();
}

// A window that was hidden since its last save has nothing new to save, and must not replace newer progress from
// another device.
void DataSaveHandler::Dispose() {
    keepWhatIsHeld();
    if (_state != SaveState::Open || _application.IsWakingUp()) return;
    if (!saveAndWait()) LogError("The last save has not arrived. It stays on this device until the next start.");
}

// The next start finds out whether another device has saved since.
void DataSaveHandler::keepWhatIsHeld() {
    if (_state == SaveState::Held && collect()) _saves.KeepForNextStart();
}

// Other devices restart because of the date, in order to load what was saved. So it is sent only after the save.
bool DataSaveHandler::saveAndWait() {
    const bool isSaved = collect() && _saves.SaveSync(Waiting::UntilSent);
    if (isSaved) _server.SaveGameSync(SaveDateKey, lastPlayed().ToBinary(), Waiting::UntilSent);
    return isSaved;
}

void DataSaveHandler::onCollecting() {
    if (!maySave()) throw std::runtime_error("The game must not be saved now");
    writeRecords();
}

// Returns false if a record cannot be written.
bool DataSaveHandler::collect() {
    return Guard(typeid(*this), [this] { writeRecords(); });
}

void DataSaveHandler::writeRecords() {
    OnStamp(lastPlayed());  // in UTC, as one local hour occurs twice when summer time ends
    _repositories.SaveData();
}

// A game that is closed while it is hidden was last played at the pause. What the towns earn from then on is paid at
// the next start.
DateTime DataSaveHandler::lastPlayed() const { return _pausedAt.value_or(_clock.UtcNow()); }
