#include "auth_service.hpp"

#include "token_store.hpp"

Request<LoginResponse> AuthService::LoginUser(const LoginRequest& login) {
    return _backend.Login(login).Then({this, &AuthService::storeToken});
}

Request<LoginResponse> AuthService::RefreshToken() {
    return _backend.RefreshToken().Then({this, &AuthService::storeToken});
}

void AuthService::storeToken(const LoginResponse& answer) {
    if (answer.success) _tokens.SaveUserToken(answer.token);
}

void AuthService::Logout() { _tokens.DeleteUserToken(); }

std::string AuthService::GetToken() const { return _tokens.GetUserToken(); }

std::string AuthService::GetUserId() const { return _tokens.GetTokenData().value_or(TokenData()).userId; }
