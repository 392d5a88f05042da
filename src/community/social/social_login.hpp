#pragma once
#include "login_clients.hpp"
#include "profile/public_profile.hpp"

class BackActionService;
class BackendUser;
class BackendUserService;
class IRestartService;
class PopupHandler;

// The services that the log-in at every social network needs.
struct SocialLoginServices {
    SocialLoginServices(SocialConnectsService& connects, const BackendUser& account, BackendUserService& stores,
                        IRestartService& restart, PopupHandler& popups, BackActionService& backActions,
                        engine::Preferences& preferences)
        : Connects(connects),
          Account(account),
          Stores(stores),
          Restart(restart),
          Popups(popups),
          BackActions(backActions),
          Preferences(preferences) {}

    SocialConnectsService& Connects;
    const BackendUser& Account;
    BackendUserService& Stores;
    IRestartService& Restart;
    PopupHandler& Popups;
    BackActionService& BackActions;
    engine::Preferences& Preferences;
};

// Links the player's profile at a social network with the account. If the profile belongs to another account, the
// player can restart the game with that account.
class SocialLogin : public engine::Object {
public:
    void Login();
    void LoginSilently();  // links the profile without asking the server whether it belongs to another account
    void Logout();

    bool UsesSilentLogin() const;  // true if the player has linked a profile on this device before
    bool IsLoggedIn() const { return _user.has_value(); }
    const std::optional<::User>& User() const { return _user; }
    const SocialProfile& Profile() const { return _profile; }

    Observable<bool> IsBusy;  // true from the start of a log-in until it has succeeded, failed or been cancelled
    engine::Event<::User> OnLoginSuccess;
    engine::Event<LoginError> OnLoginError;
    engine::Event<> OnLogout;

protected:
    SocialLogin(SocialKey key, ILoginResolver& client, SocialProfile& profile, SocialLoginServices& services);

private:
    bool begin(const char* what);
    void end();
    void onUserCheck(const ::User& user);
    void onUserAlreadyBound(const ::User& user, const UserDataReponse& owner);
    void onRestartButtonPressed(const UserDataReponse& owner);
    void link(const ::User& user);
    void onUser(const ::User& user);
    void onError(const LoginError& error);
    void onInteractiveError(const LoginError& error);
    void setSilentLogin(bool isUsed);
    void showProfile(const std::string& name, const std::string& imageURL);

    const SocialKey _key;
    const std::string _network;  // name of the network in log entries and preferences
    ILoginResolver& _client;
    SocialProfile& _profile;
    SocialLoginServices& _services;
    std::optional<::User> _user;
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
