#pragma once
#include "player_authenticator.hpp"

class IRestartService;
class RemoteSaveLoadService;

// Restarts the game with another account. The kingdom that is being played is saved before. If that fails, the player
// stays in it, and the save's own popup tells them.
class AccountSwitch : public engine::Object {
public:
    AccountSwitch(BackendUserService& stores, RemoteSaveLoadService& saves, IRestartService& restart)
        : _stores(stores), _saves(saves), _restart(restart) {}

    void To(const Credentials& account, const std::string& token, engine::DeferredCallback<> onFailure);

private:
    BackendUserService& _stores;
    RemoteSaveLoadService& _saves;
    IRestartService& _restart;
};

// Switches to another account when the player has typed its id and PIN: checks them, and asks the player to confirm.
class LoginService : public engine::Object {
public:
    LoginService(AuthenticationService& authentication, AccountSwitch& accountSwitch)
        : _authentication(authentication), _switch(accountSwitch) {}

    void AttemptLogin(const Credentials& account);
    // True from AttemptLogin until it fails or is cancelled; the screen is locked meanwhile.
    Observable<bool> IsSwitching;
    engine::Event<> OnWrongCredentials;
    engine::Event<> OnCheckFailed;  // the server could not be asked, or had no time
    engine::Event<> OnAccepted;     // the player answers it with Restart or Cancel
    void Restart();
    void Cancel();
    engine::Event<> OnCanceled;

private:
    void onChecked();

    AuthenticationService& _authentication;
    AccountSwitch& _switch;
    Credentials _account;
    Request<LoginResponse> _check;
};

// Asks the player which account to use when the copy in the cloud is not the account of this device. If the server does
// not open the account of the copy, nothing changes.
class SocialBackendUserDifferenceHandler : public engine::Object, public engine::Hooks, engine::Subscriber {
public:
    SocialBackendUserDifferenceHandler(SocialUser& social, const BackendUser& user, BackendUserService& stores,
                                       AuthenticationService& authentication, const PlayerAuthenticator& login,
                                       const RemoteSaveLoadService& saves, AccountSwitch& accountSwitch);

    // True until one of the next two methods is called; after that, further calls do nothing.
    Observable<bool> IsAsking;
    void AdoptCloudAccount();
    void KeepDeviceAccount();

    Observable<bool> HasFailed;  // the account of the copy could not be opened; false again once the player knows

private:
    void checkDifference();
    void onChecked();
    void end() { _social.BackendUserDifferenceHandled = true; }

    SocialUser& _social;
    const BackendUser& _user;
    BackendUserService& _stores;
    AuthenticationService& _authentication;
    const PlayerAuthenticator& _login;
    const RemoteSaveLoadService& _saves;
    AccountSwitch& _switch;
    Credentials _copy;
    Request<LoginResponse> _check;  // set while the check is running
};
