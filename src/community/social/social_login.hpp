#pragma once
#include "login_clients.hpp"
#include "profile/public_profile.hpp"

class BackActionService;
class BackendUser;
class BackendUserService;
class IRestartService;
class PopupHandler;

// What the linking of every network needs.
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

// Links the account with the player's profile at one network. If that profile belongs to another account, it offers to
// restart into that one.
class SocialLogin : public engine::Object {
public:
    void Login();
    void LoginSilently();  // links without a look-up
    void Logout();

    bool UsesSilentLogin() const;  // the player has connected on this device before
    bool IsLoggedIn() const { return _user.has_value(); }
    const std::optional<::User>& User() const { return _user; }
    const SocialProfile& Profile() const { return _profile; }

    Observable<bool> IsBusy;  // from a sign-in's start until it is linked, has failed or is given up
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
    const std::string _network;  // as the log and the preferences spell it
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
