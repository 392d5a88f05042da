#pragma once
#include "backend/endpoints/auth_backend.hpp"

class JWTUtil;

// The session with the server: requests tokens and stores them.
class AuthService : public engine::Object {
public:
    AuthService(AuthBackend& backend, JWTUtil& tokens) : _backend(backend), _tokens(tokens) {}

    // These two methods store the token of a successful answer before the caller receives that answer.
    Request<LoginResponse> LoginUser(const LoginRequest& login);
    Request<LoginResponse> RefreshToken();
    void Logout();

    std::string GetToken() const;   // empty without a session
    std::string GetUserId() const;  // empty without a session

private:
    void storeToken(const LoginResponse& answer);

    AuthBackend& _backend;
    JWTUtil& _tokens;
};
