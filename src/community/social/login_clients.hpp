#pragma once
#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "engine/core/object.hpp"
#include "engine/platform/social_networks.hpp"

// A profile at a social network, with which somebody has signed in.
struct User {
    std::optional<std::string> userId = {};
    std::string socialContext = {};
    std::optional<int> pin = {};
    std::string socialProfileId = {}, userName = {};
    std::optional<std::string> firstName = {}, lastName = {};
    std::string email = {}, profileLink = {};
    std::optional<std::string> pictureURL = {}, gender = {}, locale = {};
    std::string token = {};
};

struct LoginError {
    enum class ErrorType { HTTPError, NetworkError, ALREADY_LOGGEDIN, USER_CANCELD_LOGIN };
    BOOST_DESCRIBE_NESTED_ENUM(ErrorType, HTTPError, NetworkError, ALREADY_LOGGEDIN, USER_CANCELD_LOGIN)

    std::string message = {}, body = {};
    std::optional<ErrorType> type = {};

    std::string TypeName() const { return type ? engine::NameOf(*type) : ""; }
    std::string ToString() const { return "Error " + TypeName() + " - " + message + " - " + body; }
};

// Signs in at a social network. Each attempt calls exactly one of its two callbacks.
class ILoginResolver : public engine::Object {
public:
    using OnUser = engine::Callback<User>;
    using OnError = engine::Callback<LoginError>;

    // Signs in without asking the player, if the network supports it.
    virtual void SilentSignIn(OnUser onSuccess, OnError onError) = 0;
    virtual void SignIn(OnUser onSuccess, OnError onError) = 0;
    virtual void SignOut() = 0;
};

class FBLogin : public ILoginResolver {
public:
    explicit FBLogin(engine::FriendsNetwork& network) : _network(network) {}

    void Initialize();
    void SilentSignIn(OnUser onSuccess, OnError onError) override;
    void SignIn(OnUser onSuccess, OnError onError) override;
    void SignOut() override { _network.LogOut(); }

    static User ReadUser(const std::string& profileJson);  // the result lacks the token; throws a JsonError

private:
    void getUser(OnUser onSuccess, OnError onError);

    engine::FriendsNetwork& _network;
};

// The data with which this game is registered at the social networks.
class SocialNetworkSettings : public engine::Asset {
public:
    std::string webClientId;
    DESCRIBE(SocialNetworkSettings, (webClientId))
};

class GoogleLogin : public ILoginResolver {
public:
    GoogleLogin(engine::MailNetwork& network, const SocialNetworkSettings& settings);

    void SilentSignIn(OnUser onSuccess, OnError onError) override;
    void SignIn(OnUser onSuccess, OnError onError) override;
    void SignOut() override;
    void Disconnect();

private:
    static void handleAuthenticationFinished(OnUser onSuccess, OnError onError,
                                             const engine::MailNetwork::Result& result);

    engine::MailNetwork& _network;
};
