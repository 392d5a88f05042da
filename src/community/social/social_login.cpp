/*
 * Runs log-in and log-out at one social network, one operation at a time, with IsBusy as the gate.
 * A log-in passes from begin through the network's client to onUserCheck, which asks the server
 * who owns the profile. From there it goes to link and onUser, to a popup that lets the player
 * choose, or to onError. Every request to the server or the network answers through a callback, so
 * the state between the steps is held in _manner, IsBusy and the values that the callbacks
 * capture.
 */
#include "social_login.hpp"

#include "backend/accounts/account_switch.hpp"
#include "community/account/account_popups.hpp"
#include "engine/core/characters.hpp"
#include "engine/records/preferences.hpp"

static constexpr auto silentLoginSuffix = "_useSilentLogin";

static std::string fullNameOf(const User& user) {
    const std::string name = user.firstName.value_or("") + ' ' + user.lastName.value_or("");
    // If both names are missing, only the joining space is left, and the user name is used
    // instead.
    return name == " " ? user.userName : name;
}

// The lower-case network name is also the first part of the preference key. If it changes, the
// stored silent log-in setting is no longer found.
SocialLogin::SocialLogin(SocialKey key, ILoginResolver& client, SocialProfile& profile, SocialLoginServices& services)
    : _key(key),
      _network(engine::ToLower(engine::NameOf(key))),
      _client(client),
      _profile(profile),
      _services(services) {}

// The flag is stored as a number, 1 for true and 0 for false, hence the comparison with zero.
bool SocialLogin::UsesSilentLogin() const { return _services.Preferences.GetNumber(_network + silentLoginSuffix) > 0; }

void SocialLogin::setSilentLogin(bool isUsed) { _services.Preferences.SetNumber(_network + silentLoginSuffix, isUsed); }

bool SocialLogin::begin(const char* what, Manner manner) {
    // A call during a running operation changes nothing, so _manner still describes the operation
    // that is running. The caller returns without raising an event.
    if (IsBusy) return false;
    engine::LogInfo("SOCIAL - Start " + _network + ' ' + what + '.');
    _manner = manner;
    IsBusy = true;
    return true;
}

void SocialLogin::end() {
    // Also reached by silent log-ins and log-outs, which hold no back action, and after
    // onUserCheck has already released it.
    _back.End();
    IsBusy = false;
}

void SocialLogin::Login() {
    if (!begin("login", Manner::Asking)) return;
    // The back key closes the network's own view, and nothing behind it.
    _back = _services.BackActions.HoldInFront([] {});
    _client.SignIn({this, &SocialLogin::onUserCheck}, {this, &SocialLogin::onError});
}

void SocialLogin::LoginSilently() {
    if (!begin("silent login", Manner::Silent)) return;
    _client.SilentSignIn({this, &SocialLogin::onUserCheck}, {this, &SocialLogin::onError});
}

void SocialLogin::Logout(engine::DeferredCallback<> onDone) {
    if (!begin("logout", Manner::Asking)) return;
    // The answer may arrive after this object is gone, so the callback holds a reference that it
    // tests before use.
    const auto onAnswer = [self = engine::Ref(this), onDone](const BaseResponse& answer) {
        if (!self) return;
        // A refusal leaves the player logged in: _user and the silent log-in flag stay as they
        // are, and onDone is not called.
        if (!answer.success) return self->onRequestFailed({"refused"});
        self->onLoggedOut();
        onDone();
    };
    _services.Connects.DisconnectUser(_key, onAnswer, {this, &SocialLogin::onRequestFailed});
}

// Runs only after the server has removed the link. The busy state ends before OnLogout is raised,
// so a listener can start a new log-in at once.
void SocialLogin::onLoggedOut() {
    _user.reset();
    setSilentLogin(false);
    _client.SignOut();
    showProfile("", "");
    end();
    OnLogout();
}

// If the request for the profile's owner fails, the profile is not linked. It may be the player's only access to
// another account.
void SocialLogin::onUserCheck(const ::User& user) {
    // The network has answered, so the back key is released here. Otherwise it would stay blocked
    // during the requests to the server that follow.
    _back.End();
    const auto onAnswer = [self = engine::Ref(this), user](const UserDataReponse& owner) {
        if (self) self->onOwner(user, owner);
    };
    _services.Connects.FindConnectedUserData(_key, user.socialProfileId, onAnswer,
                                             {this, &SocialLogin::onRequestFailed});
}

// An empty owner means that the profile is free, and the player's own ID means a repeated log-in,
// so both are linked. For account A, the owners "" and "A" lead to link. The owner "B" opens the
// popup if the player asked for the log-in, and is an error in a silent one.
void SocialLogin::onOwner(const ::User& user, const UserDataReponse& owner) {
    if (owner.userId.empty() || owner.userId == _services.Account.UserId()) link(user);
    else if (_manner == Manner::Asking) onUserAlreadyBound(user, owner);
    else onError({.message = "the profile belongs to another account"});
}

// IsBusy stays true while the popup is open, so each way out must lead to end. OK switches to the
// owner's account, the cancel button links the profile to the current account all the same, and
// OnCancel gives up with an error that opens no further popup.
void SocialLogin::onUserAlreadyBound(const ::User& user, const UserDataReponse& owner) {
    auto& popup = _services.Popups.Create(engine::Template<SocialConnectRestartPopup>{"SocialConnectRestartPopup"});
    popup.ShowKeys(_services.Account.Account(), {owner.userId, std::to_string(owner.pin)});
    popup.OnOk.Add([this, owner] { onRestartButtonPressed(owner); });
    popup.OnCancelButton.Add([this, user] { link(user); });
    popup.OnCancel.Add([this] { onError({.type = LoginError::ErrorType::USER_CANCELD_LOGIN}); });
    popup.StartInAnimation();
}

void SocialLogin::onRestartButtonPressed(const UserDataReponse& owner) {
    // The flag belongs to the network and not to an account, so it is stored before the switch and
    // also applies under the other account.
    setSilentLogin(true);
    // The log-in is not ended here. IsBusy stays true until the switch calls end.
    _services.Switch.To({owner.userId, std::to_string(owner.pin)}, owner.token, {this, &SocialLogin::end});
}

void SocialLogin::link(const ::User& user) {
    const auto onAnswer = [self = engine::Ref(this), user](const BaseResponse& answer) {
        if (!self) return;
        if (answer.success) self->onUser(user);
        else self->onRequestFailed({"refused"});
    };
    _services.Connects.ConnectUser(_key, user.socialProfileId, onAnswer, {this, &SocialLogin::onRequestFailed});
}

// Everything is stored and the busy state is over before OnLoginSuccess is raised, so listeners
// already see IsLoggedIn as true and IsBusy as false.
void SocialLogin::onUser(const ::User& user) {
    engine::LogInfo("SOCIAL - User Logged in " + fullNameOf(user) + '.');
    setSilentLogin(true);
    _user = user;
    showProfile(fullNameOf(user), user.pictureURL.value_or(""));
    end();
    engine::LogInfo("Social Login - invoke OnLoginSuccess");
    OnLoginSuccess(user);
}

// Turns failed requests and refusals by the server into a log-in error. Log-out uses it too, so a
// failed log-out also raises OnLoginError.
void SocialLogin::onRequestFailed(const RequestError& error) {
    onError({.body = error.message, .type = LoginError::ErrorType::NetworkError});
}

void SocialLogin::onError(const LoginError& error) {
    engine::LogError("SOCIAL - Log in error " + error.TypeName() + " | " + error.body + '.');
    end();
    OnLoginError(error);
    // The event is raised in all cases, but the popup is left out for silent log-ins and for
    // players who cancelled. Log-out counts as Asking, so its failures are shown.
    if (_manner == Manner::Silent || error.type == LoginError::ErrorType::USER_CANCELD_LOGIN) return;
    _services.Popups.Create(engine::Template<AccountPopup>{"LoginServiceFailedPopup"}).StartInAnimation();
}

void SocialLogin::showProfile(const std::string& name, const std::string& imageURL) {
    _profile.Name = name;
    _profile.ImageURL = imageURL;
    // Comes after both fields are set, so that nobody who reacts to it sees a new name with an old
    // picture.
    _profile.OnUpdateFinished();
}
