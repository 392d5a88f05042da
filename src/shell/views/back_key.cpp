#include "back_key.hpp"

#include "common_popups.hpp"
#include "engine/ui/interface.hpp"
#include "shell/scenes/scene_data.hpp"

using namespace engine;

void KeyInputHandler::EarlyTick(float) {
    if (_input.WasPressed(Key::Escape) && !_interface.Focus) {
        _isDown = true;
        OnKeyDown(Key::Escape);
    }
    if (_input.WasReleased(Key::Escape) && std::exchange(_isDown, false)) OnKeyUp(Key::Escape);
}

ApplicationService::ApplicationService(KeyInputHandler& keys, BackActionService& backActions, PopupHandler& popups,
                                       LoadingSceneDataRepository& loading)
    : _backActions(backActions),
      _popups(popups),
      _loading(loading.Data()),
      _backKey(keys.OnKeyUp.Subscribe({this, &ApplicationService::goBack})) {
    backActions.SetDefaultBackAction({this, &ApplicationService::askToLeave});
}

// While scenes are loaded, the back key does nothing, as the loading screen would hide the result.
void ApplicationService::goBack() {
    if (!_loading.IsLoading()) _backActions.PerformBackAction();
}

// While a tutorial blocks the back key, a second press comes here instead of to the popup, and confirms the question.
void ApplicationService::askToLeave() {
    if (!_closeGamePopup || _closeGamePopup->IsClosed())
        _closeGamePopup = &_popups.Show(Template<ExitGamePopupViewModel>{"ExitGamePopup"});
    else if (_closeGamePopup->IsOn()) _closeGamePopup->QuitApplication();
}
