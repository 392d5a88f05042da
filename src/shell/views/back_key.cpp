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

// Nothing is closed or asked unseen, behind the loading screen.
void ApplicationService::goBack() {
    if (!_loading.IsLoading()) _backActions.PerformBackAction();
}

// While a tutorial forbids going back, the second press comes here, too.
void ApplicationService::askToLeave() {
    if (!_closeGamePopup || _closeGamePopup->IsClosed())
        _closeGamePopup = &_popups.Show(Template<ExitGamePopupViewModel>{"ExitGamePopup"});
    else if (_closeGamePopup->IsOn()) _closeGamePopup->QuitApplication();
}
