#include "back_key.hpp"

#include "common_popups.hpp"
#include "engine/ui/interface.hpp"

using namespace engine;

void KeyInputHandler::EarlyTick(float) {
    if (_input.WasPressed(Key::Escape) && !_interface.Focus) {
        _isDown = true;
        OnKeyDown(Key::Escape);
    }
    if (_input.WasReleased(Key::Escape) && std::exchange(_isDown, false)) OnKeyUp(Key::Escape);
}

ApplicationService::ApplicationService(KeyInputHandler& keys, BackActionService& backActions, PopupHandler& popups)
    : _popups(popups), _backKey(keys.OnKeyUp.Subscribe({&backActions, &BackActionService::PerformBackAction})) {
    backActions.SetDefaultBackAction({this, &ApplicationService::askToLeave});
}

// While a tutorial forbids going back, the second press comes here, too.
void ApplicationService::askToLeave() {
    if (!_closeGamePopup || _closeGamePopup->IsClosed())
        _closeGamePopup = &_popups.Show(Template<ExitGamePopupViewModel>{"ExitGamePopup"});
    else if (_closeGamePopup->IsOn()) _closeGamePopup->QuitApplication();
}
