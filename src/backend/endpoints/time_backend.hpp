#pragma once
#include "client.hpp"

struct GetTimeResponse : BaseResponse {
    static constexpr std::int64_t MaxTime = 7'258'118'400'000;  // the year 2200

    std::int64_t time = -1;  // Unix milliseconds

    bool IsUsable() const { return time >= 0 && time < MaxTime; }
    DESCRIBE(GetTimeResponse, (time), BaseResponse)
};
struct GetVersionResponse : BaseResponse {
    std::string version;
    DESCRIBE(GetVersionResponse, (version), BaseResponse)
};
struct AuthorizedGetResponse : BaseResponse {
    TokenData tokenData;
    DESCRIBE(AuthorizedGetResponse, (tokenData), BaseResponse)
};

// What time it is on the server.
class TimeBackend : public BackendClient {
public:
    using BackendClient::BackendClient;
    Request<GetTimeResponse> GetTime();
};

// The server's identity, and the user that the token names.
class VersionInfoService : public BackendClient {
public:
    using BackendClient::BackendClient;
    Request<GetVersionResponse> GetVersionInfo();
    Request<AuthorizedGetResponse> AuthorizedGet();
};
