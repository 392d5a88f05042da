/*
 * Turns administrator actions into requests for the server's /admin routes. The AdminBackend
 * methods build an address and sometimes a body, and return the pending request. AdminService
 * wraps the login and the token refresh so that a successful answer also passes through keepToken
 * into the token store. A login made directly with AdminLogin stores nothing.
 */
#include "admin_service.hpp"

#include "backend/accounts/token_store.hpp"
#include "backend/endpoints/patch_request.hpp"
#include "engine/records/record_members.hpp"

Request<LoginResponse> AdminBackend::AdminLogin(const LoginAdminRequest& loginData) {
    return _requests.Execute<LoginResponse>(
        {RequestType::Post, "/admin/login", MetajsonImplementation::SerializeObject(loginData), Access::Anybody});
}
Request<LoginResponse> AdminBackend::CreateAccount(const AdminLoginRequest& userData) {
    return post<LoginResponse>("/admin/createAccount", userData);
}
// Sends an empty body and, like AdminLogin, uses Access::Anybody, as there may be no administrator
// to log in as yet.
Request<BaseResponse> AdminBackend::CreateDefaultAccount() {
    return _requests.Execute<BaseResponse>({RequestType::Post, "/admin/createDefaultAccount", {}, Access::Anybody});
}
Request<LoginResponse> AdminBackend::RefreshToken() { return get<LoginResponse>("/admin/refreshtoken"); }

Request<DeleteUserResponse> AdminBackend::DeleteUser(const std::string& userId, bool ban) {
    // Query has already opened the parameters with '?', so the ban is joined with '&': user 42
    // gives "?userId=42&ban=true". Without a ban the parameter is left out, not sent as false.
    return _requests.Execute<DeleteUserResponse>(
        {RequestType::Delete, Query("/admin/deleteUser", {{"userId", userId}}) + (ban ? "&ban=true" : "")});
}

Request<GetBannedUsersResponse> AdminBackend::GetBannedUsers(std::optional<int> from, std::optional<int> limit) {
    std::string address = "/admin/getBannedUsers";
    if (from) address += '?' + Parameter("from", *from).Text;
    // The separator depends on whether from was written: 20 and 10 give "?from=20&limit=10", a
    // limit alone gives "?limit=10". The tests ask for presence, so a given 0 is sent too.
    if (limit) address += (from ? '&' : '?') + Parameter("limit", *limit).Text;
    return get<GetBannedUsersResponse>(address);
}

Request<DeleteBanResponse> AdminBackend::DeleteBan(const OptionalText& userId, const OptionalText& socialProfileId,
                                                   const OptionalText& email) {
    std::string address = "/admin/deleteBan";
    if (userId) address = Query(address, {{"userId", *userId}});
    else if (socialProfileId) address = Query(address, {{"socialProfileId", *socialProfileId}});
    else if (email) address = Query(address, {{"email", *email}});
    return _requests.Execute<DeleteBanResponse>({RequestType::Delete, address});
}

Request<UpdateSaveGameResponse> AdminBackend::UpdateValues(const std::string& key,
                                                           const std::vector<PatchObject>& patchJson,
                                                           const std::string& userId) {
    // Unlike the login data, this body does not go through MetajsonImplementation, so its
    // annotations are not rewritten here.
    const std::string body = engine::ToJson(UpdateSaveGameRequest{patchJson, key});
    return _requests.Execute<UpdateSaveGameResponse>(
        {RequestType::Post, Query("/admin/values", {{"userId", userId}}), body});
}

Request<LoginResponse> AdminService::AdminLoginUser(const LoginAdminRequest& loginData) {
    return AdminLogin(loginData).Then({this, &AdminService::keepToken});
}

Request<LoginResponse> AdminService::RefreshToken() {
    // The qualified name is needed: a plain RefreshToken() would call this method again without
    // end.
    return AdminBackend::RefreshToken().Then({this, &AdminService::keepToken});
}

void AdminService::SaveToken(const std::string& token) { _tokens.SaveUserToken(token); }

void AdminService::keepToken(const LoginResponse& answer) {
    // A refused login or refresh leaves the stored token as it was.
    if (answer.success) SaveToken(answer.token);
}
