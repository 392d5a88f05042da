#include "social_login.hpp"

#include "backend/accounts/backend_user.hpp"
#include "community/account/account_popups.hpp"
#include "engine/core/characters.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/restart.hpp"

static constexpr auto silentLoginSuffix = "_useSilentLogin";

static std::string fullNameOf(const User& user) {
    const std::string name = user.firstName.value_or("") + ' ' + user.lastName.value_or("");
    return name == " " ? user.userName : name;
}

SocialLogin::SocialLogin(SocialKey key, ILoginResolver& client, SocialProfile& profile, SocialLoginServices& services)
    : _key(key),
      _network(engine::ToLower(engine::NameOf(key))),
      _client(client),
      _profile(profile),
      _services(services) {}

bool SocialLogin::UsesSilentLogin() const { return _services.Preferences.GetNumber(_network + silentLoginSuffix) > 0; }

void SocialLogin::setSilentLogin(bool isUsed) { _services.Preferences.SetNumber(_network + silentLoginSuffix, isUsed); }

bool SocialLogin::begin(const char* what) {
    if (IsBusy) return false;
    engine::LogInfo("SOCIAL - Start " + _network + ' ' + what + '.');
    IsBusy = true;
    return true;
}

void SocialLogin::end() {
    _back.End();
    IsBusy = false;
}

void SocialLogin::Login() {
    if (!begin("login")) return;
    // Otherwise the next start could link the new profile, even if it turns out to belong to another account.
    setSilentLogin(false);
    // The back key closes the network's own view, and nothing behind it.
    _back = _services.BackActions.HoldInFront([] {});
    _client.SignIn({this, &SocialLogin::onUserCheck}, {this, &SocialLogin::onInteractiveError});
}

void SocialLogin::LoginSilently() {
    if (begin("silent login")) _client.SilentSignIn({this, &SocialLogin::onUser}, {this, &SocialLogin::onError});
}

void SocialLogin::Logout() {
    engine::LogInfo("SOCIAL - Start " + _network + " logout.");
    _user.reset();
    setSilentLogin(false);
    _services.Connects.DisconnectUser(_key, {}, {});
    _client.SignOut();
    showProfile("", "");
    OnLogout();
}

// If the request for the profile's owner fails, the profile is not linked. It may be the player's only access to
// another account.
void SocialLogin::onUserCheck(const ::User& user) {
    _back.End();
    const engine::Ref<SocialLogin> self = this;
    const auto onAnswer = [self, user](const UserDataReponse& owner) {
        if (!self) return;
        if (owner.userId.empty() || owner.userId == self->_services.Account.UserId()) self->link(user);
        else self->onUserAlreadyBound(user, owner);
    };
    const auto onFailure = [self](const RequestError& error) {
        if (self) self->onInteractiveError({.body = error.message, .type = LoginError::ErrorType::NetworkError});
    };
    _services.Connects.FindConnectedUserData(_key, user.socialProfileId, onAnswer, onFailure);
}

void SocialLogin::onUserAlreadyBound(const ::User& user, const UserDataReponse& owner) {
    auto& popup = _services.Popups.Create(engine::Template<SocialConnectRestartPopup>{"SocialConnectRestartPopup"});
    popup.OnOk.Add([this, owner] { onRestartButtonPressed(owner); });
    popup.OnCancelButton.Add([this, user] { link(user); });
    popup.OnCancel.Add([this] { onError({.type = LoginError::ErrorType::USER_CANCELD_LOGIN}); });
    popup.StartInAnimation();
}

void SocialLogin::onRestartButtonPressed(const UserDataReponse& owner) {
    setSilentLogin(true);
    _services.Stores.SavePendingSwitch({owner.userId, std::to_string(owner.pin)}, owner.token);
    _services.Restart.RestartApp();
}

// From now on the game signs in silently at every start. That links the profile without asking, so it must not be
// enabled before.
void SocialLogin::link(const ::User& user) {
    setSilentLogin(true);
    onUser(user);
}

void SocialLogin::onUser(const ::User& user) {
    engine::LogInfo("SOCIAL - User Logged in " + fullNameOf(user) + '.');
    _services.Connects.ConnectUser(_key, user.socialProfileId, {}, {});
    _user = user;
    showProfile(fullNameOf(user), user.pictureURL.value_or(""));
    end();
    engine::LogInfo("Social Login - invoke OnLoginSuccess");
    OnLoginSuccess(user);
}

void SocialLogin::onError(const LoginError& error) {
    engine::LogError("SOCIAL - Log in error " + error.TypeName() + " | " + error.body + '.');
    end();
    OnLoginError(error);
}

void SocialLogin::onInteractiveError(const LoginError& error) {
    onError(error);
    if (error.type == LoginError::ErrorType::USER_CANCELD_LOGIN) return;
    _services.Popups.Create(engine::Template<AccountPopup>{"LoginServiceFailedPopup"}).StartInAnimation();
}

void SocialLogin::showProfile(const std::string& name, const std::string& imageURL) {
    _profile.Name = name;
    _profile.ImageURL = imageURL;
    _profile.OnUpdateFinished();
}
