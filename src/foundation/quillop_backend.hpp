#pragma once
#include "engine/core/event.hpp"

namespace engine {
class DateTime;
class DeviceInfo;
class HttpClient;
struct HttpAnswer;
struct HttpRequest;
}
struct QuillopConfig;

// Speaks to the publisher's content service, which has the configurations. Every request ends in one of its callbacks,
// in a later frame, unless it is stopped. Addresses hold the project's key and so never go into a log.
class QuillopBackend {
public:
    enum class Failure { HTTPError, NetworkError };
    using OnResult = engine::Callback<std::string>;
    using OnError = engine::Callback<Failure>;

    QuillopBackend(engine::HttpClient& http, const QuillopConfig& settings, const engine::DeviceInfo& device)
        : _http(http), _settings(settings), _device(device) {}
    QuillopBackend(const QuillopBackend&) = delete;
    ~QuillopBackend() { StopRequests(); }

    std::string ProjectUrl() const;
    std::string GetConfigUrl(const std::string& version) const;
    std::string GetMetaUrl(const std::string& version) const;
    std::string GetVersionsUrl(const engine::DateTime& utcNow) const;  // another one every hour, for caches on the way

    void GetConfig(const std::string& version, OnResult onResult, OnError onError);
    void GetMeta(const std::string& version, OnResult onResult, OnError onError);
    void GetVersions(OnResult onResult, OnError onError);
    void GetTranslations(const std::string& version, const std::string& language, OnResult onResult, OnError onError);
    void SetConfig(const std::string& version, const std::string& data, OnResult onResult, OnError onError);
    void SetActive(const std::string& version, bool isActive, OnResult onResult, OnError onError);  // may be played
    void StopRequests();

    void OpenMarket() const;

private:
    using Requests = std::vector<std::shared_ptr<const engine::HttpAnswer>>;
    std::string projectKey() const;
    void change(const std::string& address, const std::string& form, OnResult onResult, OnError onError);
    void send(engine::HttpRequest request, OnResult onResult, OnError onError);

    engine::HttpClient& _http;
    const QuillopConfig& _settings;
    const engine::DeviceInfo& _device;
    std::shared_ptr<Requests> _pending = std::make_shared<Requests>();  // when it goes, their answers are dropped
};
