/*
 * Runs the dialogs around a switch of account. LoginServiceView turns the events of the login
 * service into a background, an advice or a popup, and the answer to the restart popup goes back
 * to the service as Restart or Cancel. Ok and CancelButtonCallback both report through answer.
 */
#include "account_popups.hpp"

#include "backend/accounts/account_switch.hpp"
#include "shell/views/common_popups.hpp"

void AccountPopup::answer(const engine::Event<>& answer) {
    // Once the popup counts as closed, a further tap raises no second event.
    if (IsClosed()) return;
    StartOutAnimation();
    answer();
}

void SocialConnectRestartPopup::ShowKeys(const Credentials& thisOne, const Credentials& theOther) {
    _thisOne->Show(thisOne);
    _theOther->Show(theOther);
}

void LoginServiceView::Construct(LoginService& login, PopupHandler& popups, CommonPopups& commonPopups) {
    _login = &login;
    _popups = &popups;
    _commonPopups = &commonPopups;
}

void LoginServiceView::OnStart() {
    Keep(_login->IsSwitching.Subscribe([this] { _background->SetVisible(_login->IsSwitching); }));
    Keep(_login->OnAccepted.Subscribe({this, &LoginServiceView::askToRestart}));
    Keep(_login->OnCheckFailed.Subscribe({this, &LoginServiceView::showFailure}));
    Keep(_login->OnWrongCredentials.Subscribe([this] { _commonPopups->ShowAdvice(Advice::CredentialsWrong); }));
}

void LoginServiceView::showFailure() {
    _popups->Create(engine::Template<AccountPopup>{"LoginServiceFailedPopup"}).StartInAnimation();
}

void LoginServiceView::askToRestart() {
    AccountPopup& popup = _popups->Create(_restartPopup);
    popup.OnOk.Add({_login, &LoginService::Restart});
    popup.OnCancel.Add({_login, &LoginService::Cancel});
    // The popup appears only after both handlers are in place, so no answer is missed.
    popup.StartInAnimation();
}
