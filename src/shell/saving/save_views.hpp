#pragma once
#include "backend/save/data_save_handler.hpp"
#include "shell/views/popups.hpp"

struct LoadingSceneData;
struct LoadingSceneDataRepository;

// Saves the game when its scene begins.
class SaveOnLoad : public engine::Component {
public:
    void Construct(DataSaveHandler& saves) { _saves = &saves; }

private:
    void OnStart() override { _saves->Save(_isShown ? DataSaveHandler::Shown::Yes : DataSaveHandler::Shown::No); }

    DataSaveHandler* _saves = nullptr;
    bool _isShown = false;
    DESCRIBE(SaveOnLoad, (_isShown))
};

// The quill in the corner: it writes during a save that is shown to the player, and then shows for a second whether the
// save has succeeded.
class SaveProcessHandler : public engine::Component {
public:
    void Construct(SaveProcessStartedSignal& started, SaveProcessFinishedSignal& finished);

private:
    void saveStarted();
    void saveFinished(SaveResult result);
    engine::Routine leave();

    engine::Ref<engine::ShowHide> _mark;
    engine::Ref<engine::Node> _succeeded, _failed;
    DESCRIBE(SaveProcessHandler, (_mark, _succeeded, _failed))
};

// A message about the save game. It appears over other popups, but waits until the scenes are loaded.
class SaveGamePopup : public PopupViewModel {
public:
    void Construct(LoadingSceneDataRepository& loading);

private:
    void OnStart() override { Start(showAfterLoading()); }
    engine::Routine showAfterLoading();

    const LoadingSceneData* _loading = nullptr;
    DESCRIBE(SaveGamePopup, (), PopupViewModel)
};

class SaveFailedPopup : public SaveGamePopup {
public:
    void Construct(DataSaveHandler& saves) { _saves = &saves; }
    void TryAgainButtonCallback();

private:
    DataSaveHandler* _saves = nullptr;
    DESCRIBE(SaveFailedPopup, (TryAgainButtonCallback), SaveGamePopup)
};

// Tells the player that the game was continued on another device.
class DeviceMismatchService : public engine::Hooks {
public:
    DeviceMismatchService(RemoteSaveLoadService& saves, PopupHandler& popups) : _saves(saves), _popups(popups) {}

private:
    void Initialize() override;
    void showPopup();

    RemoteSaveLoadService& _saves;
    PopupHandler& _popups;
    engine::Subscription _mismatches;
};

// Offers to repeat a save that has failed.
class RemoteSaveFailedService : public engine::Hooks {
public:
    RemoteSaveFailedService(RemoteSaveLoadService& saves, PopupHandler& popups);

private:
    void showPopup();

    PopupHandler& _popups;
    engine::Ref<SaveFailedPopup> _latest;
    engine::Subscription _failures;
};
