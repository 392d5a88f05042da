#pragma once
#include "backend/save/data_save_handler.hpp"
#include "shell/views/popups.hpp"

class CommonPopups;
class DeedService;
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

// Shown instead if a record of the save game is damaged, as repeating the save would not help.
class SaveDamagedPopup : public SaveGamePopup {
public:
    void Construct(const Repositories& repositories) { _repositories = &repositories; }
    void GiveUpDamaged();  // restart the game after it

private:
    const Repositories* _repositories = nullptr;
    DESCRIBE(SaveDamagedPopup, (GiveUpDamaged), SaveGamePopup)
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

// Tells the player how a deed has ended that no view waits for any more.
class DeedEndTeller : public engine::Hooks {
public:
    DeedEndTeller(DeedService& deeds, CommonPopups& popups);

private:
    engine::Subscription _ends;
};

// Offers a way on when a save has failed.
class RemoteSaveFailedService : public engine::Hooks {
public:
    RemoteSaveFailedService(RemoteSaveLoadService& saves, const Repositories& repositories, PopupHandler& popups);

private:
    void showPopup();

    const Repositories& _repositories;
    PopupHandler& _popups;
    engine::Ref<SaveGamePopup> _latest;
    engine::Subscription _failures;
};
