/*
 * Turns each operation on an account, its profile or its social links into one request, and hands
 * it to the RequestHandler that the clients share by reference. What a caller gets back is a typed
 * Request. Most methods use the get and post helpers, which leave the access of a call at its
 * default. Logging in and creating an account set an access of their own, so they go to Execute
 * directly.
 */
#include "auth_backend.hpp"

#include "engine/records/record_members.hpp"

struct SocialRequest {
    std::string socialKey, socialID;
    DESCRIBE(SocialRequest, (socialKey, socialID))
};
struct RemoveSocialRequest {
    std::string socialKey;
    DESCRIBE(RemoveSocialRequest, (socialKey))
};
struct UpdateSocialProfileRequest {
    std::string name, imageURL;
    int level;
    DESCRIBE(UpdateSocialProfileRequest, (name, imageURL, level))
};

// Only builds the call and sends nothing; Login passes it to Execute. It is declared in the
// header, so other code can issue exactly the same log-in.
Call LoginCall(const LoginRequest& login) {
    return {RequestType::Post, "/user/login", MetajsonImplementation::SerializeObject(login), Access::LogIn};
}

Request<LoginResponse> AuthBackend::Login(const LoginRequest& login) {
    return _requests.Execute<LoginResponse>(LoginCall(login));
}

// The locale travels in the query and the body stays empty. Access::Anybody is needed because
// there is no account yet to log in with.
Request<LoginResponse> AuthBackend::CreateAccount(const std::string& locale) {
    return _requests.Execute<LoginResponse>(
        {RequestType::Put, Query("/user/create", {{"locale", locale}}), {}, Access::Anybody});
}
Request<LoginResponse> AuthBackend::RefreshToken() { return get<LoginResponse>("/user/refreshtoken"); }
Request<GetPinResponse> AuthBackend::GetPin() { return get<GetPinResponse>("/user/pin"); }
Request<GetProfileResponse> AuthBackend::GetProfile() { return get<GetProfileResponse>("/user/profile"); }

// The query spells the parameter userID, while the body of a log-in says userId. Keep each
// spelling as it is, since the server reads these names.
Request<GetCompleteUserProfileResponse> AuthBackend::GetProfile(const std::string& userId) {
    return get<GetCompleteUserProfileResponse>("/user/get", {{"userID", userId}});
}
Request<GetProfileResponse> AuthBackend::UpdateProfile(const UpdateProfileRequest& profile) {
    return post<GetProfileResponse>("/user/update", profile);
}
Request<BaseResponse> AuthBackend::UpdateSocialData(const UpdateSocialDataRequest& data) {
    return post<BaseResponse>("/user/updateSocialData", data);
}

Request<BaseResponse> SocialBackend::UpdateSocial(const std::string& socialKey, const std::string& socialID) {
    return post<BaseResponse>("/user/updateSocial", SocialRequest{socialKey, socialID});
}
Request<BaseResponse> SocialBackend::RemoveSocial(const std::string& socialKey) {
    return post<BaseResponse>("/user/removeSocial", RemoveSocialRequest{socialKey});
}
// Sends the same record as UpdateSocial, but reads the answer as that of a log-in, so it can bring
// a token and a PIN.
Request<LoginResponse> SocialBackend::GetSocial(const std::string& socialKey, const std::string& socialID) {
    return post<LoginResponse>("/user/getSocial", SocialRequest{socialKey, socialID});
}
// Posts to the same path as AuthBackend::UpdateProfile with other member names: name and imageURL
// here, userName and pictureURL there.
Request<BaseResponse> SocialBackend::UpdateSocialProfile(const std::string& name, const std::string& imageURL,
                                                         int level) {
    return post<BaseResponse>("/user/update", UpdateSocialProfileRequest{name, imageURL, level});
}

template struct engine::RecordText<LoginResponse>;
