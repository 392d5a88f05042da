#pragma once
#include "client.hpp"

struct LoginRequest {
    struct Data {
        std::string socialProfileId, token;
        DESCRIBE(Data, (socialProfileId, token))
    };
    std::string userId, pin;
    std::optional<std::string> socialContext = {};
    std::optional<Data> data = {};
    DESCRIBE(LoginRequest, (userId, pin, socialContext, data))
};
Call LoginCall(const LoginRequest& login);

// An account as the server sends it, with the PIN as a number.
struct Auth {
    std::string id;
    std::optional<int> pin;
    DESCRIBE(Auth, (id, pin))
};

// The answer to a log-in. It has a token only if it is a success.
struct LoginResponse : BaseResponse {
    std::string token;
    int pin = 0;

    std::string Pin() const { return std::to_string(pin); }
    bool IsUsable() const { return !success || !token.empty(); }
    DESCRIBE(LoginResponse, (token, pin), BaseResponse)
};

struct UpdateProfileRequest {
    std::optional<std::string> userName = {}, firstName = {}, lastName = {}, email = {};
    std::optional<std::string> gender = {}, locale = {}, pictureURL = {};
    DESCRIBE(UpdateProfileRequest, (userName, firstName, lastName, email, gender, locale, pictureURL))
};
struct UpdateSocialDataRequest {
    std::string socialContext, socialProfileId, profileURL, pictureURL, token;
    DESCRIBE(UpdateSocialDataRequest, (socialContext, socialProfileId, profileURL, pictureURL, token))
};

struct GetProfileResponse : BaseResponse {
    ResponseUserDocument user;
    DESCRIBE(GetProfileResponse, (user), BaseResponse)
};
struct GetPinResponse : BaseResponse {
    std::string pin;
    DESCRIBE(GetPinResponse, (pin), BaseResponse)
};
struct GetCompleteUserProfileResponse : BaseResponse {
    PublicProfile profile;
    DESCRIBE(GetCompleteUserProfileResponse, (profile), BaseResponse)
};
struct SocialDataReponse : BaseResponse {
    // The player's id in each linked network, by the name of the network.
    std::map<std::string, std::string> socialProfiles;
    DESCRIBE(SocialDataReponse, (socialProfiles), BaseResponse)
};
struct GetScoreResponse : BaseResponse {
    int score = 0;
    DESCRIBE(GetScoreResponse, (score), BaseResponse)
};

// The server's endpoints for accounts and profiles.
class AuthBackend : public BackendClient {
public:
    using BackendClient::BackendClient;

    Request<LoginResponse> Login(const LoginRequest& login);
    Request<LoginResponse> CreateAccount(const std::string& locale);
    Request<LoginResponse> RefreshToken();  // sends the current token instead of the PIN
    Request<GetPinResponse> GetPin();
    Request<GetProfileResponse> GetProfile();
    Request<GetCompleteUserProfileResponse> GetProfile(const std::string& userId);
    Request<GetProfileResponse> UpdateProfile(const UpdateProfileRequest& profile);
    Request<BaseResponse> UpdateSocialData(const UpdateSocialDataRequest& data);
};

// Links an account to social networks ("Facebook", "Google"), and sets what other players see of it.
class SocialBackend : public BackendClient {
public:
    using BackendClient::BackendClient;

    Request<BaseResponse> UpdateSocial(const std::string& socialKey, const std::string& socialID);
    Request<BaseResponse> RemoveSocial(const std::string& socialKey);
    Request<LoginResponse> GetSocial(const std::string& socialKey, const std::string& socialID);
    Request<BaseResponse> UpdateSocialProfile(const std::string& name, const std::string& imageURL, int level);
};
