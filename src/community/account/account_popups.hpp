#pragma once
#include "shell/views/popups.hpp"

class CommonPopups;
class LoginService;

// A question about the account. It ends in OnOk or in OnCancel, never in both.
class AccountPopup : public PopupViewModel {
public:
    void Ok() { answer(OnOk); }
    engine::Event<> OnOk;

protected:
    void answer(const engine::Event<>& answer);

private:
    DESCRIBE(AccountPopup, (Ok), PopupViewModel)
};

// Offers to restart into the account that a network's profile belongs to. Its second button takes the profile for this
// account; the back key and the cross decide nothing.
class SocialConnectRestartPopup : public AccountPopup {
public:
    void CancelButtonCallback() { answer(OnCancelButton); }
    engine::Event<> OnCancelButton;

private:
    DESCRIBE(SocialConnectRestartPopup, (CancelButtonCallback), AccountPopup)
};

// Shows how a switch to another account goes: it blocks the screen meanwhile, and asks before the restart.
class LoginServiceView : public engine::Component {
public:
    void Construct(LoginService& login, PopupHandler& popups, CommonPopups& commonPopups);

private:
    void OnStart() override;
    void askToRestart();

    engine::Ref<engine::ShowHide> _background;
    engine::Template<AccountPopup> _restartPopup;
    LoginService* _login = nullptr;
    PopupHandler* _popups = nullptr;
    CommonPopups* _commonPopups = nullptr;
    DESCRIBE(LoginServiceView, (_background, _restartPopup))
};
