/*
 * Connects one row of the settings to the login service that fits its alias type. The buttons
 * start a login or logout, and the outcome comes back through the service's events and callbacks,
 * which redraw the row or raise its own events.
 */
#include "social_connect_row.hpp"

#include "engine/ui/label.hpp"
#include "social_login.hpp"
#include "toolkit/pictures/player_picture.hpp"

void SocialConnectViewControl::Construct(SocialLoginFacebook& facebook, SocialLoginGoogle& google) {
    // Any type other than GooglePlus gets the Facebook service.
    if (_aliasType == AliasType::GooglePlus) _socialLogin = &google;
    else _socialLogin = &facebook;
}

void SocialConnectViewControl::OnStart() {
    const engine::Callback<> refresh{this, &SocialConnectViewControl::Refresh};
    Keep(_socialLogin->IsBusy.Watch(refresh));
    Keep(_socialLogin->OnLogout.Subscribe(refresh));
    Keep(_socialLogin->OnLoginSuccess.Subscribe({this, &SocialConnectViewControl::onLoginSuccess}));
    // Comes after the subscriptions, so that a result delivered during this call is not missed.
    if (_socialLogin->UsesSilentLogin()) _socialLogin->LoginSilently();
}

void SocialConnectViewControl::Refresh() {
    const bool isLinked = _socialLogin->IsLoggedIn();
    _inactive->SetActive(!isLinked);
    _active->SetActive(isLinked);
    _loadingOverlay->SetActive(_socialLogin->IsBusy);
    if (!isLinked) return;
    _textbox->SetText(_socialLogin->Profile().Name);
    _image->ShowKey(_socialLogin->Profile().ImageURL);
}

void SocialConnectViewControl::Connect() {
    if (_socialLogin->IsLoggedIn() || _socialLogin->IsBusy) return;
    // Raised before the login starts, so listeners hear of the attempt whatever its outcome.
    OnConnectButton(_aliasType);
    _socialLogin->Login();
}

void SocialConnectViewControl::Disconnect() {
    if (!_socialLogin->IsLoggedIn() || _socialLogin->IsBusy) return;
    _socialLogin->Logout({this, &SocialConnectViewControl::onLogout});
}
