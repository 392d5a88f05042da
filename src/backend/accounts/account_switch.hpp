#pragma once
#include "player_authenticator.hpp"

class IRestartService;
class RemoteSaveLoadService;

// Switches to another account when the player has typed its id and PIN: checks them, asks the player to confirm, and
// restarts the game.
class LoginService : public engine::Object {
public:
    LoginService(AuthenticationService& authentication, BackendUserService& stores, IRestartService& restart)
        : _authentication(authentication), _stores(stores), _restart(restart) {}

    void AttemptLogin(const Credentials& account);
    // True from AttemptLogin until it fails or is cancelled; the screen is locked meanwhile.
    Observable<bool> IsSwitching;
    engine::Event<> OnWrongCredentials;
    engine::Event<> OnAccepted;  // the player answers it with Restart or Cancel
    void Restart();
    void Cancel();
    engine::Event<> OnCanceled;

private:
    void onChecked();

    AuthenticationService& _authentication;
    BackendUserService& _stores;
    IRestartService& _restart;
    Credentials _account;
    Request<LoginResponse> _check;
};

// Asks the player which account to use when the copy in the cloud is not the account of this device.
class SocialBackendUserDifferenceHandler : public engine::Object, public engine::Hooks, engine::Subscriber {
public:
    SocialBackendUserDifferenceHandler(SocialUser& social, const BackendUser& user, BackendUserService& stores,
                                       AuthenticationService& authentication, const PlayerAuthenticator& login,
                                       const RemoteSaveLoadService& saves, IRestartService& restart);

    // True until one of the next two methods is called; after that, further calls do nothing.
    Observable<bool> IsAsking;
    void AdoptCloudAccount();
    void KeepDeviceAccount();

private:
    void checkDifference();
    void onChecked();
    void overwriteCopy();

    SocialUser& _social;
    const BackendUser& _user;
    BackendUserService& _stores;
    AuthenticationService& _authentication;
    const PlayerAuthenticator& _login;
    const RemoteSaveLoadService& _saves;
    IRestartService& _restart;
    Credentials _copy;
    Request<LoginResponse> _check;  // set while the check is running
};
