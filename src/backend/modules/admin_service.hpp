/*
 * Declares the administrator's requests and answers, and two layers that use them. The records
 * list their members with DESCRIBE, which lets the serializer convert them to and from JSON, so a
 * member's name is part of the exchange with the server. AdminBackend sends the requests, and
 * AdminService adds the storing of tokens on top. Use AdminService where later requests should run
 * with the token just received.
 */
#pragma once
#include "backend/endpoints/auth_backend.hpp"
#include "backend/endpoints/json_patch.hpp"
#include "backend/endpoints/save_game_service.hpp"

struct LoginAdminRequest {
    std::string userName, pin;
    DESCRIBE(LoginAdminRequest, (userName, pin))
};
// The data of a new administrator.
struct AdminLoginRequest {
    // Everything after the name has a default, so a caller may write {"Ada"} and leave the other
    // six texts empty.
    std::string name, firstName = {}, lastName = {}, email = {}, pictureURL = {}, gender = {}, locale = {};
    DESCRIBE(AdminLoginRequest, (name, firstName, lastName, email, pictureURL, gender, locale))
};

struct DeleteUserResponse : BaseResponse {
    // Optional, so that an answer without this value can be told from one that says false.
    std::optional<bool> deleted;
    std::string userId;
    bool banned = false;
    // Naming BaseResponse as the base brings its members into the description as well; without it,
    // success would not be read along with these.
    DESCRIBE(DeleteUserResponse, (deleted, userId, banned), BaseResponse)
};
struct DeleteBanResponse : BaseResponse {
    int deletedEntries = 0;
    DESCRIBE(DeleteBanResponse, (deletedEntries), BaseResponse)
};
struct BannedUserResponse {
    std::string _id, userId;
    std::int64_t banTime = 0;
    std::string socialContext, socialProfileId, email;
    DESCRIBE(BannedUserResponse, (_id, userId, banTime, socialContext, socialProfileId, email))
};
struct GetBannedUsersResponse : BaseResponse {
    std::vector<BannedUserResponse> bannedUsers;
    DESCRIBE(GetBannedUsersResponse, (bannedUsers), BaseResponse)
};

// The server's routes for administrators: their accounts, bans, and patches of a player's stored values.
class AdminBackend : public BackendClient {
public:
    using BackendClient::BackendClient;
    using OptionalText = std::optional<std::string>;

    Request<LoginResponse> AdminLogin(const LoginAdminRequest& loginData);
    // The answer is a LoginResponse, but AdminService does not store its token: creating an
    // account does not switch this device to it.
    Request<LoginResponse> CreateAccount(const AdminLoginRequest& userData);
    Request<BaseResponse> CreateDefaultAccount();
    Request<LoginResponse> RefreshToken();
    Request<DeleteUserResponse> DeleteUser(const std::string& userId, bool ban);
    Request<GetBannedUsersResponse> GetBannedUsers(std::optional<int> from, std::optional<int> limit);
    // Uses the first argument that is given, and ignores the others.
    Request<DeleteBanResponse> DeleteBan(const OptionalText& userId, const OptionalText& socialProfileId,
                                         const OptionalText& email);
    Request<UpdateSaveGameResponse> UpdateValues(const std::string& key, const std::vector<PatchObject>& patchJson,
                                                 const std::string& userId);
};

// An AdminBackend that stores the administrator's token, which replaces the player's token on this device.
class AdminService : public engine::Object, public AdminBackend {
public:
    AdminService(RequestHandler& requests, JWTUtil& tokens) : AdminBackend(requests), _tokens(tokens) {}

    Request<LoginResponse> AdminLoginUser(const LoginAdminRequest& loginData);
    // Hides the method of the same name in AdminBackend in order to store the new token when the
    // answer arrives.
    Request<LoginResponse> RefreshToken();
    void SaveToken(const std::string& token);

private:
    void keepToken(const LoginResponse& answer);

    // Held by reference and not owned, so the token store must outlive this service and its
    // pending requests.
    JWTUtil& _tokens;
};
