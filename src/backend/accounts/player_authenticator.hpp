#pragma once
#include "backend/endpoints/auth_backend.hpp"
#include "social_sign_in.hpp"

// Creates accounts, and asks the server whether an id and a PIN are right.
class AuthenticationService : public engine::Object {
public:
    AuthenticationService(AuthBackend& backend, BackendUserService& stores) : _backend(backend), _stores(stores) {}

    // The account of this device changes only if the server has created a new one.
    Request<LoginResponse> CreateNewAccount();

    // Changes nothing. Only a refusal means that id or PIN are wrong; any other failure leaves that open.
    Request<LoginResponse> IsUserValid(const Credentials& account);
    static bool IsAccepted(const Request<LoginResponse>& check) { return !check->Failure && check->Answer.success; }
    static bool IsRefused(const Request<LoginResponse>& check);
    // Whether the server creates no accounts now, because it has no room or too many are asked for.
    static bool IsServerFull(const Request<LoginResponse>& creation);

private:
    void onAccountCreated(const LoginResponse& answer);
    void onCreationFailed(const RequestError& error);

    AuthBackend& _backend;
    BackendUserService& _stores;
};

// Finds the account at the start, in this order: the one that the player has switched to, the one of this device, its
// copy in the cloud, or a new one.
class PlayerAuthenticator : public engine::Object {
public:
    PlayerAuthenticator(const BackendUser& user, BackendUserService& stores, SocialUser& social,
                        AuthenticationService& authentication)
        : _user(user), _stores(stores), _social(social), _authentication(authentication) {}

    engine::Routine Login();  // ends in one of the next three events, perhaps before the routine first waits
    engine::Event<> OnLoginSuccess, OnLoginFailed, OnWrongCredentials;

    // Gives the account a new PIN and returns it, or an empty text if it cannot. Only the game's own server can, as it
    // trusts the owner of its data.
    std::function<std::string(const std::string& userId)> RenewPin;

    // False while the account is being checked, and after a check that has failed.
    bool IsLoggedIn() const { return _state == State::LoggedIn; }
    bool HasWrongCredentials() const { return _state == State::Refused; }
    bool IsServerFull() const { return _state == State::ServerFull; }  // a new player must wait

private:
    enum class State { Unknown, LoggedIn, Refused, ServerFull };

    bool checkForLoginWithDifferentAccount();
    bool renewPin();
    void end(State state);

    const BackendUser& _user;
    BackendUserService& _stores;
    SocialUser& _social;
    AuthenticationService& _authentication;
    State _state = State::Unknown;
};
