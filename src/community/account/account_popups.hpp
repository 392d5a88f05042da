#pragma once
#include "shell/views/account_key.hpp"
#include "shell/views/popups.hpp"

class CommonPopups;
class LoginService;

// A question about the account. When it closes, it raises exactly one of its events, such as OnOk or OnCancel.
class AccountPopup : public PopupViewModel {
public:
    void Ok() { answer(OnOk); }
    engine::Event<> OnOk;

protected:
    void answer(const engine::Event<>& answer);

private:
    DESCRIBE(AccountPopup, (Ok), PopupViewModel)
};

// Opened if a social network's profile belongs to another account. The player can restart the game with that account,
// or link the profile to the current one instead. The back key and the cross change nothing.
class SocialConnectRestartPopup : public AccountPopup {
public:
    void ShowKeys(const Credentials& thisOne, const Credentials& theOther);
    void CancelButtonCallback() { answer(OnCancelButton); }
    engine::Event<> OnCancelButton;

private:
    engine::Ref<AccountKey> _thisOne, _theOther;
    DESCRIBE(SocialConnectRestartPopup, (_thisOne, _theOther, CancelButtonCallback), AccountPopup)
};

// Guides the player through the switch to another account: it blocks the screen during requests, and asks before the
// game restarts.
class LoginServiceView : public engine::Component {
public:
    void Construct(LoginService& login, PopupHandler& popups, CommonPopups& commonPopups);

private:
    void OnStart() override;
    void showFailure();
    void askToRestart();

    engine::Ref<engine::ShowHide> _background;
    engine::Template<AccountPopup> _restartPopup;
    LoginService* _login = nullptr;
    PopupHandler* _popups = nullptr;
    CommonPopups* _commonPopups = nullptr;
    DESCRIBE(LoginServiceView, (_background, _restartPopup))
};
