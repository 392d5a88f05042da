#include "save_views.hpp"

#include "backend/save/deeds.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/views/common_popups.hpp"

using namespace engine;

void SaveProcessHandler::Construct(SaveProcessStartedSignal& started, SaveProcessFinishedSignal& finished) {
    Keep(started.Subscribe({this, &SaveProcessHandler::saveStarted}));
    Keep(finished.Subscribe({this, &SaveProcessHandler::saveFinished}));
}

void SaveProcessHandler::saveStarted() {
    StopRoutines();
    _succeeded->SetActive(false);
    _failed->SetActive(false);
    _mark->Show();
}

void SaveProcessHandler::saveFinished(SaveResult result) {
    _succeeded->SetActive(result == SaveResult::Succeeded);
    _failed->SetActive(result == SaveResult::Failed);
    Start(leave());
}

Routine SaveProcessHandler::leave() {
    co_await RealSeconds(1);
    _mark->Hide();
}

void SaveGamePopup::Construct(LoadingSceneDataRepository& loading) { _loading = &loading.Data(); }

// Waits for the next frame first, as the base scene begins to load scenes only then.
Routine SaveGamePopup::showAfterLoading() {
    do co_await NextFrame();
    while (_loading->IsLoading());
    StartInAnimation();
}

void SaveFailedPopup::TryAgainButtonCallback() {
    StartOutAnimation();
    _saves->Save(DataSaveHandler::Shown::No);
}

void SaveDamagedPopup::GiveUpDamaged() { _repositories->GiveUpUnreadable(); }

void DeviceMismatchService::Initialize() {
    if (std::exchange(_saves.HasUnhandledDeviceMismatchMessages, false)) showPopup();
    _mismatches = _saves.OnLoadingSucceededDeviceMismatch.Subscribe({this, &DeviceMismatchService::showPopup});
}

void DeviceMismatchService::showPopup() { _popups.Create(Template<SaveGamePopup>{"DeviceMismatchPopup"}); }

DeedEndTeller::DeedEndTeller(DeedService& deeds, CommonPopups& popups)
    : _ends(deeds.OnEndToTell.Subscribe([&popups](const std::string& kind, const std::string& end) {
          popups.ShowInfoText({"deed." + kind}, {"deed." + kind + '.' + end});
      })) {}

RemoteSaveFailedService::RemoteSaveFailedService(RemoteSaveLoadService& saves, const Repositories& repositories,
                                                 PopupHandler& popups)
    : _repositories(repositories),
      _popups(popups),
      _failures(saves.OnSavingFailed.Subscribe({this, &RemoteSaveFailedService::showPopup})) {}

// While the server is away, saving may fail again and again. One popup is enough.
void RemoteSaveFailedService::showPopup() {
    if (_latest && !_latest->IsClosed()) return;
    const bool isDamaged = !_repositories.FirstUnreadable().empty();
    _latest = &_popups.Create(Template<SaveGamePopup>{isDamaged ? "SaveDamagedPopup" : "SaveFailedPopup"});
}
