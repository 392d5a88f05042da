#include "time_backend.hpp"

#include "engine/records/record_members.hpp"

Request<GetTimeResponse> TimeBackend::GetTime() { return ask({RequestType::Get, "/time", {}, Access::Anybody}); }

Request<GetVersionResponse> VersionInfoService::GetVersionInfo() {
    return ask({RequestType::Get, "/version", {}, Access::Anybody});
}
Request<AuthorizedGetResponse> VersionInfoService::AuthorizedGet() { return get("/version/authorizedGet"); }
