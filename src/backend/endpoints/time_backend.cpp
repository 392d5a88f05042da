/*
 * Asks for the server's time and version with open access, and for the data of the token with the
 * default access.
 */
#include "time_backend.hpp"

#include "engine/records/record_members.hpp"

Request<GetTimeResponse> TimeBackend::GetTime() {
    // The time may be asked for before the handler is ready. The caller then gets a failed Request
    // instead of a call to Execute.
    if (_requests.IsInitialized())
        return _requests.Execute<GetTimeResponse>({RequestType::Get, "/time", {}, Access::Anybody});
    return _requests.Refuse<GetTimeResponse>(
        {.message = "The request handler has not been initialized", .errorType = RequestError::InternalError});
}

Request<GetVersionResponse> VersionInfoService::GetVersionInfo() {
    return _requests.Execute<GetVersionResponse>({RequestType::Get, "/version", {}, Access::Anybody});
}
Request<AuthorizedGetResponse> VersionInfoService::AuthorizedGet() {
    return get<AuthorizedGetResponse>("/version/authorizedGet");
}
