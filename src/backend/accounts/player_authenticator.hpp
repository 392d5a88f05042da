#pragma once
#include "backend/endpoints/auth_backend.hpp"
#include "social_sign_in.hpp"

// Makes accounts, and asks the server whether it knows one.
class AuthenticationService : public engine::Object {
public:
    AuthenticationService(AuthBackend& backend, BackendUserService& stores) : _backend(backend), _stores(stores) {}

    // The account of this device stays as it is unless the server has made a new one.
    Request<LoginResponse> CreateNewAccount();

    // Changes nothing. Only a refusal says that id or PIN are wrong.
    Request<LoginResponse> IsUserValid(const Credentials& account);
    static bool IsAccepted(const Request<LoginResponse>& check) { return !check->Failure && check->Answer.success; }
    static bool IsRefused(const Request<LoginResponse>& check);

private:
    void onAccountCreated(const LoginResponse& answer);
    void onCreationFailed(const RequestError& error);

    AuthBackend& _backend;
    BackendUserService& _stores;
};

// Finds the account at the start: the one that the player has switched to, the one of this device, its copy in the
// cloud, or a new one.
class PlayerAuthenticator : public engine::Object {
public:
    PlayerAuthenticator(const BackendUser& user, BackendUserService& stores, SocialUser& social,
                        AuthenticationService& authentication)
        : _user(user), _stores(stores), _social(social), _authentication(authentication) {}

    engine::Routine Login();  // ends in one of these, perhaps before its first pause
    engine::Event<> OnLoginSuccess, OnLoginFailed, OnWrongCredentials;

    // Set where the game runs its own server, which needs no proof from the owner of its data. It gives an account a
    // new PIN and returns it, or returns an empty text if it has no such account.
    std::function<std::string(const std::string& userId)> RenewPin;

    // An account that is known, but whose check is under way or has failed, is not logged in.
    bool IsLoggedIn() const { return _state == State::LoggedIn; }
    bool HasWrongCredentials() const { return _state == State::Refused; }

private:
    enum class State { Unknown, LoggedIn, Refused };

    bool checkForLoginWithDifferentAccount();
    bool renewPin();
    void end(State state);

    const BackendUser& _user;
    BackendUserService& _stores;
    SocialUser& _social;
    AuthenticationService& _authentication;
    State _state = State::Unknown;
};
