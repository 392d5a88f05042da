#pragma once
// The publisher's older client for configurations and users. An address is the sum of the routes of several components:
// the Backend, a controller, an end point. The template "RoutedBackend" contains all of them.
#include "engine/core/describe.hpp"
#include "engine/core/log.hpp"
#include "engine/core/node.hpp"
#include "engine/records/records.hpp"
#include "foundation/quillop_backend.hpp"

namespace Pellwick {

// The client does not check these two members: the caller has to.
struct Response {
    bool success = false;
    std::string error;
    DESCRIBE(Response, (success, error))
};
using SetConfigResponse = Response;

struct GetConfigResponse : Response {
    std::string config;
    DESCRIBE(GetConfigResponse, (config), Response)
};
struct GetPaymentsResponse : Response {
    std::vector<engine::Json> paymentItems;
    DESCRIBE(GetPaymentsResponse, (paymentItems), Response)
};
struct SetVersionResponse : Response {
    std::string userId, version;
    DESCRIBE(SetVersionResponse, (userId, version), Response)
};
struct LoadResponse : Response {
    std::string userId, data;
    DESCRIBE(LoadResponse, (userId, data), Response)
};

// This callback is also called if the answer cannot be parsed. It then gets an HTTPError.
using OnError = QuillopBackend::OnError;

// Holds the first part of the addresses that a client asks.
class Router : public engine::Component {
public:
    virtual std::string Route() const { return route; }

private:
    std::string route;
    DESCRIBE(Router, (route))
};

// Appends its part to the address of its parent.
class RouteController : public Router {
public:
    std::string Route() const override { return parent->Route() + Router::Route(); }

private:
    engine::Ref<Router> parent;
    DESCRIBE(RouteController, (parent), Router)
};

// Posts JSON to its address. The project's key is sent only to the project's own server. Once the end point is
// destroyed, no callback is called.
class EndPoint : public RouteController {
public:
    void Construct(engine::HttpClient& http, const QuillopConfig& settings, const engine::DeviceInfo& device);

    template <class T> void Request(const auto& request, engine::Callback<T> onResult, OnError onError) {
        Start(post(
            engine::ToJson(request),
            [=](const std::string& body) {
                T answer;
                if (engine::Guard(typeid(T), [&] { answer = engine::FromJson<T>(body); })) onResult(answer);
                else onError(QuillopBackend::Failure::HTTPError);
            },
            onError));
    }

    std::string UserId() const;
    const std::string& GameVersion() const;

private:
    engine::Routine post(std::string json, engine::Callback<std::string> onBody, OnError onError);

    engine::HttpClient* _http = nullptr;
    const QuillopConfig* _settings = nullptr;
    const engine::DeviceInfo* _device = nullptr;
    DESCRIBE(EndPoint, (), RouteController)
};

// The routes for configurations and for what the store offers.
class ConfigController : public RouteController {
public:
    void GetPayments(engine::Callback<GetPaymentsResponse> onResult, OnError onError);
    void GetConfig(bool force, engine::Callback<GetConfigResponse> onResult, OnError onError);
    void SetConfig(int version, const std::string& data, engine::Callback<SetConfigResponse> onResult, OnError onError);

private:
    engine::Ref<EndPoint> getPayments, getConfig, setConfig;
    DESCRIBE(ConfigController, (getPayments, getConfig, setConfig), RouteController)
};

// The routes for the user of this device.
class UserController : public RouteController {
public:
    void SetVersion(engine::Callback<SetVersionResponse> onResult, OnError onError);
    void Load(engine::Callback<LoadResponse> onResult, OnError onError);
    [[noreturn]] void Save(engine::Callback<Response> onResult, OnError onError);  // this client cannot save

private:
    engine::Ref<EndPoint> setVersion, load;
    DESCRIBE(UserController, (setVersion, load), RouteController)
};

// The root of the routes. A route that begins with "/" belongs to the configured content service.
class Backend : public Router {
public:
    void Construct(const QuillopConfig& settings) { _settings = &settings; }
    std::string Route() const override;

    void GetConfig(bool force, engine::Callback<GetConfigResponse> onResult, OnError onError);
    void SetConfig(int version, const std::string& data, engine::Callback<SetConfigResponse> onResult, OnError onError);

private:
    engine::Ref<ConfigController> configController;

    const QuillopConfig* _settings = nullptr;
    DESCRIBE(Backend, (configController), Router)
};

}
