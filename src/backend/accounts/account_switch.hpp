#pragma once
#include "player_authenticator.hpp"

class IRestartService;
class RemoteSaveLoadService;

// Takes the player to the account whose id and PIN he has typed: checks them, asks him, and restarts the game.
class LoginService : public engine::Object {
public:
    LoginService(AuthenticationService& authentication, BackendUserService& stores, IRestartService& restart)
        : _authentication(authentication), _stores(stores), _restart(restart) {}

    void AttemptLogin(const Credentials& account);
    Observable<bool> IsSwitching;  // from the attempt until it has failed or is cancelled; nothing else can be done
    engine::Event<> OnWrongCredentials;
    engine::Event<> OnAccepted;  // his answer is one of these two:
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

// Asks the player which account he wants when the copy in the cloud is not the one of this device.
class SocialBackendUserDifferenceHandler : public engine::Object, public engine::Hooks, engine::Subscriber {
public:
    SocialBackendUserDifferenceHandler(SocialUser& social, const BackendUser& user, BackendUserService& stores,
                                       AuthenticationService& authentication, const PlayerAuthenticator& login,
                                       const RemoteSaveLoadService& saves, IRestartService& restart);

    Observable<bool> IsAsking;  // until he has given one of these two answers; a second one does not count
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
    Request<LoginResponse> _check;  // while it is under way
};
