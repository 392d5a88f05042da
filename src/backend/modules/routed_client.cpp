#include "routed_client.hpp"

#include "engine/net/http.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/quillop_config.hpp"

namespace Pellwick {

using engine::Callback;

struct UserRequest {
    std::string userId;
    DESCRIBE(UserRequest, (userId))
};
struct GetConfigRequest {
    std::string userId;
    bool force;
    DESCRIBE(GetConfigRequest, (userId, force))
};
struct SetConfigRequest {
    int version;
    std::string data;
    DESCRIBE(SetConfigRequest, (version, data))
};
struct SetVersionRequest {
    std::string userId, version;
    DESCRIBE(SetVersionRequest, (userId, version))
};

void EndPoint::Construct(engine::HttpClient& http, const QuillopConfig& settings, const engine::DeviceInfo& device) {
    _http = &http;
    _settings = &settings;
    _device = &device;
}

std::string EndPoint::UserId() const { return std::to_string(QuillopConfig::UserID(*_device)); }
const std::string& EndPoint::GameVersion() const { return _device->GameVersion; }

engine::Routine EndPoint::post(std::string json, Callback<std::string> onBody, OnError onError) {
    constexpr std::size_t maxLogged = 200;  // the answer may be a whole configuration, which is too long for the log
    engine::HttpRequest request{Route(), "POST", json, {{"Content-Type", "application/json"}}};
    if (const std::string key = _settings->KeyFor(request.Address); !key.empty())
        request.Headers.emplace_back("apikey", key);
    engine::LogInfo("request : " + request.Address + " => " + json.substr(0, maxLogged));

    const engine::PendingAnswer answer = _http->Send(std::move(request));
    co_await answer;
    if (answer->Result == engine::HttpAnswer::Success) {
        engine::LogInfo("request.isDone " + answer->Body.substr(0, maxLogged));
        onBody(answer->Body);
        co_return;
    }
    engine::LogError("request.isHttpError " + answer->Problem);
    using enum QuillopBackend::Failure;
    onError(answer->Result == engine::HttpAnswer::HttpError ? HTTPError : NetworkError);
}

void ConfigController::GetPayments(Callback<GetPaymentsResponse> onResult, OnError onError) {
    getPayments->Request(UserRequest{getPayments->UserId()}, onResult, onError);
}

void ConfigController::GetConfig(bool force, Callback<GetConfigResponse> onResult, OnError onError) {
    getConfig->Request(GetConfigRequest{getConfig->UserId(), force}, onResult, onError);
}

void ConfigController::SetConfig(int version, const std::string& data, Callback<SetConfigResponse> onResult,
                                 OnError onError) {
    setConfig->Request(SetConfigRequest{version, data}, onResult, onError);
}

void UserController::SetVersion(Callback<SetVersionResponse> onResult, OnError onError) {
    setVersion->Request(SetVersionRequest{setVersion->UserId(), setVersion->GameVersion()}, onResult, onError);
}

void UserController::Load(Callback<LoadResponse> onResult, OnError onError) {
    load->Request(UserRequest{load->UserId()}, onResult, onError);
}

void UserController::Save(Callback<Response>, OnError) {
    throw std::logic_error("saving through this client is not implemented");
}

std::string Backend::Route() const {
    const std::string own = Router::Route();
    return own.starts_with('/') ? _settings->contentUrl + own : own;
}

void Backend::GetConfig(bool force, Callback<GetConfigResponse> onResult, OnError onError) {
    configController->GetConfig(force, onResult, onError);
}

void Backend::SetConfig(int version, const std::string& data, Callback<SetConfigResponse> onResult, OnError onError) {
    configController->SetConfig(version, data, onResult, onError);
}

}
