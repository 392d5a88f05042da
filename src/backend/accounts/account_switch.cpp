#include "account_switch.hpp"

#include "backend/save/remote_save_load_service.hpp"
#include "foundation/restart.hpp"

using namespace engine;

void AccountSwitch::To(const Credentials& account, const std::string& token, DeferredCallback<> onFailure) {
    const auto leave = [self = Ref(this), account, token] {
        if (!self) return;
        self->_stores.SavePendingSwitch(account, token);
        self->_restart.RestartApp();
    };
    if (!_saves.IsLoaded()) return leave();
    const bool isCollected = Guard(typeid(*this), [this] { _saves.OnCollecting.Strict(); });
    const Request<SaveGameResponse> saving =
        isCollected ? _saves.Save() : _saves.FailToSave("The running game cannot be saved now");
    saving.Then([leave](const SaveGameResponse&) { leave(); }, [onFailure](const RequestError&) { onFailure(); });
}

void LoginService::AttemptLogin(const Credentials& account) {
    if (IsSwitching) return;
    if (!account.IsInitialized()) return OnWrongCredentials();
    _check = _authentication.IsUserValid(_account = account);
    _check->OnDone.Add({this, &LoginService::onChecked});
    IsSwitching = true;
}

void LoginService::onChecked() {
    if (AuthenticationService::IsAccepted(_check)) return OnAccepted();
    IsSwitching = false;
    if (AuthenticationService::IsRefused(_check)) OnWrongCredentials();
    else OnCheckFailed();
}

void LoginService::Restart() {
    if (!IsSwitching || !AuthenticationService::IsAccepted(_check)) return;
    _switch.To(_account, _check->Answer.token, {this, &LoginService::Cancel});
}

void LoginService::Cancel() {
    if (!IsSwitching || !_check->IsDone) return;
    IsSwitching = false;
    OnCanceled();
}

SocialBackendUserDifferenceHandler::SocialBackendUserDifferenceHandler(
    SocialUser& social, const BackendUser& user, BackendUserService& stores, AuthenticationService& authentication,
    const PlayerAuthenticator& login, const RemoteSaveLoadService& saves, AccountSwitch& accountSwitch)
    : _social(social),
      _user(user),
      _stores(stores),
      _authentication(authentication),
      _login(login),
      _saves(saves),
      _switch(accountSwitch) {
    const Callback<> check{this, &SocialBackendUserDifferenceHandler::checkDifference};
    Keep(social.SocialBackendUser.Subscribe(check));
    Keep(user.Subscribe(check));
}

void SocialBackendUserDifferenceHandler::checkDifference() {
    const std::optional<Credentials>& copy = _social.SocialBackendUser;
    const bool isOpen = copy && _user.IsInitialized() && !_social.BackendUserDifferenceHandled && !_check;
    const bool differs = isOpen && copy->UserId != _user.UserId();
    if (isOpen && !differs) _social.BackendUserDifferenceHandled = true;
    IsAsking = differs;
}

void SocialBackendUserDifferenceHandler::KeepDeviceAccount() {
    if (!IsAsking) return;
    IsAsking = false;
    _social.SocialBackendUser = std::nullopt;
    _social.SaveBackendUser = true;
    end();
}

void SocialBackendUserDifferenceHandler::AdoptCloudAccount() {
    if (!IsAsking) return;
    _check = _authentication.IsUserValid(_copy = **_social.SocialBackendUser);
    _check->OnDone.Add({this, &SocialBackendUserDifferenceHandler::onChecked});
    IsAsking = false;
}

// After a failure the copy is kept, as it may be the only trace of that account. The next start asks again.
void SocialBackendUserDifferenceHandler::onChecked() {
    const Request<LoginResponse> check = std::exchange(_check, {});
    if (!AuthenticationService::IsAccepted(check)) {
        if (AuthenticationService::IsRefused(check)) LogError("Wrong credentials of the social backend user");
        HasFailed = true;
    } else if (_saves.IsLoaded() || !_login.IsLoggedIn()) {
        return _switch.To(_copy, check->Answer.token, {this, &SocialBackendUserDifferenceHandler::end});
    } else {
        _stores.SaveUserCredentials(_copy, check->Answer.token);
    }
    end();
}
