#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/event.hpp"

namespace engine {

// A social network that answers queries for profiles in JSON. Every answer comes once, in a later frame.
class FriendsNetwork {
public:
    struct Answer {
        std::string Error;  // empty on success
        std::string Json = {};
    };
    virtual ~FriendsNetwork() = default;

    virtual bool IsInitialized() const = 0;
    virtual void Initialize(Callback<> whenDone, Callback<> onGameHidden) = 0;
    virtual void ActivateApp() = 0;

    virtual bool IsLoggedIn() const = 0;
    virtual std::string AccessToken() const = 0;
    // When the callback comes, IsLoggedIn tells whether the log-in has succeeded.
    virtual void LogIn(const std::vector<std::string>& permissions, Callback<> whenDone) = 0;
    virtual void LogOut() = 0;
    virtual void Get(const std::string& query, Callback<Answer> whenDone) = 0;
};

// A mail provider's sign-in, which returns the profile itself. Every answer comes once, in a later frame.
class MailNetwork {
public:
    struct Settings {
        std::string WebClientId;
        bool UseGameSignIn = false, RequestAuthCode = false, ForceTokenRefresh = false;
        bool RequestEmail = false, RequestIdToken = false, RequestProfile = false;
    };
    struct Profile {
        std::string UserId, DisplayName, GivenName, FamilyName, Email, ImageUrl, IdToken;
    };
    struct Result {
        enum Kinds { SignedIn, Cancelled, Failed };
        Kinds Kind = Failed;
        Profile User = {};
        std::string Status = {};  // the provider's name for the failure; empty if the provider has not reported one
        std::string Message = {};
    };
    virtual ~MailNetwork() = default;

    std::optional<Settings> Configuration;  // needed before any sign-in

    virtual void SignIn(Callback<Result> whenDone) = 0;
    virtual void SignInSilently(Callback<Result> whenDone) = 0;  // fails unless the player is still signed in
    virtual void SignOut() = 0;
    virtual void Disconnect() = 0;  // signs out, and withdraws the game's access
};

}
