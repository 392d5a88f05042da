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

// Asks the server for its time.
class TimeBackend : public BackendClient {
public:
    using BackendClient::BackendClient;
    Request<GetTimeResponse> GetTime();
};

// Asks for the server's version, and for the user that the token names.
class VersionInfoService : public BackendClient {
public:
    using BackendClient::BackendClient;
    Request<GetVersionResponse> GetVersionInfo();
    Request<AuthorizedGetResponse> AuthorizedGet();
};
