#include "account_switch.hpp"

#include "backend/save/remote_save_load_service.hpp"
#include "foundation/restart.hpp"

using namespace engine;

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
    OnWrongCredentials();
}

void LoginService::Restart() {
    if (!IsSwitching || !AuthenticationService::IsAccepted(_check)) return;
    _stores.SavePendingSwitch(_account, _check->Answer.token);
    _restart.RestartApp();
}

void LoginService::Cancel() {
    if (!IsSwitching || !_check->IsDone) return;
    IsSwitching = false;
    OnCanceled();
}

SocialBackendUserDifferenceHandler::SocialBackendUserDifferenceHandler(
    SocialUser& social, const BackendUser& user, BackendUserService& stores, AuthenticationService& authentication,
    const PlayerAuthenticator& login, const RemoteSaveLoadService& saves, IRestartService& restart)
    : _social(social),
      _user(user),
      _stores(stores),
      _authentication(authentication),
      _login(login),
      _saves(saves),
      _restart(restart) {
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
    overwriteCopy();
}

void SocialBackendUserDifferenceHandler::AdoptCloudAccount() {
    if (!IsAsking) return;
    _check = _authentication.IsUserValid(_copy = **_social.SocialBackendUser);
    _check->OnDone.Add({this, &SocialBackendUserDifferenceHandler::onChecked});
    IsAsking = false;
}

// If the server cannot be asked, the copy is kept: it may be the only way left into that account.
void SocialBackendUserDifferenceHandler::onChecked() {
    const Request<LoginResponse> check = std::exchange(_check, {});
    if (AuthenticationService::IsRefused(check)) {
        LogError("Wrong credentials of the social backend user");
        return overwriteCopy();
    }
    if (AuthenticationService::IsAccepted(check)) {
        if (_saves.IsLoaded() || !_login.IsLoggedIn()) {
            _stores.SavePendingSwitch(_copy, check->Answer.token);
            return _restart.RestartApp();
        }
        _stores.SaveUserCredentials(_copy, check->Answer.token);
    }
    _social.BackendUserDifferenceHandled = true;
}

void SocialBackendUserDifferenceHandler::overwriteCopy() {
    _social.SocialBackendUser = std::nullopt;
    _social.SaveBackendUser = true;
    _social.BackendUserDifferenceHandled = true;
}
