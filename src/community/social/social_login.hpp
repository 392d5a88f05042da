#pragma once
#include "login_clients.hpp"
#include "profile/public_profile.hpp"

class BackActionService;
class AccountSwitch;
class BackendUser;
class PopupHandler;

// The services that the log-in at every social network needs.
struct SocialLoginServices {
    SocialLoginServices(SocialConnectsService& connects, const BackendUser& account, AccountSwitch& accountSwitch,
                        PopupHandler& popups, BackActionService& backActions, engine::Preferences& preferences)
        : Connects(connects),
          Account(account),
          Switch(accountSwitch),
          Popups(popups),
          BackActions(backActions),
          Preferences(preferences) {}

    SocialConnectsService& Connects;
    const BackendUser& Account;
    AccountSwitch& Switch;
    PopupHandler& Popups;
    BackActionService& BackActions;
    engine::Preferences& Preferences;
};

// Links the player's profile at a social network with the account. If the profile belongs to another account, the
// player can restart the game with that account.
class SocialLogin : public engine::Object {
public:
    void Login();
    // Asks the player nothing, and takes no profile from another account.
    void LoginSilently();
    void Logout(engine::DeferredCallback<> onDone = {});  // calls back only if the server has removed the link

    bool UsesSilentLogin() const;  // true if the player has linked a profile on this device before
    bool IsLoggedIn() const { return _user.has_value(); }
    const std::optional<::User>& User() const { return _user; }
    const SocialProfile& Profile() const { return _profile; }

    Observable<bool> IsBusy;  // true from the start of a log-in or log-out until its end, whatever that is
    engine::Event<::User> OnLoginSuccess;
    engine::Event<LoginError> OnLoginError;
    engine::Event<> OnLogout;

protected:
    SocialLogin(SocialKey key, ILoginResolver& client, SocialProfile& profile, SocialLoginServices& services);

private:
    enum class Manner { Asking, Silent };
    bool begin(const char* what, Manner manner);
    void end();
    void onUserCheck(const ::User& user);
    void onOwner(const ::User& user, const UserDataReponse& owner);
    void onUserAlreadyBound(const ::User& user, const UserDataReponse& owner);
    void onRestartButtonPressed(const UserDataReponse& owner);
    void link(const ::User& user);
    void onUser(const ::User& user);
    void onLoggedOut();
    void onRequestFailed(const RequestError& error);
    void onError(const LoginError& error);
    void setSilentLogin(bool isUsed);
    void showProfile(const std::string& name, const std::string& imageURL);

    const SocialKey _key;
    const std::string _network;  // name of the network in log entries and preferences
    ILoginResolver& _client;
    SocialProfile& _profile;
    SocialLoginServices& _services;
    std::optional<::User> _user;
    // How the running log-in was started. The player is told of a failure only if they have asked for the log-in.
    Manner _manner = Manner::Silent;
    engine::Subscription _back;
};

class SocialLoginFacebook : public SocialLogin, public engine::Hooks {
public:
    SocialLoginFacebook(FBLogin& client, SocialProfileFacebook& profile, SocialLoginServices& services)
        : SocialLogin(SocialKey::Facebook, client, profile, services) {
        client.Initialize();
    }
};

class SocialLoginGoogle : public SocialLogin {
public:
    SocialLoginGoogle(GoogleLogin& client, SocialProfileGoogle& profile, SocialLoginServices& services)
        : SocialLogin(SocialKey::Google, client, profile, services) {}
};
