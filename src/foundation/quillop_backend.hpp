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

// The client of the publisher's content service, which stores the configurations. Every request ends in one of its
// callbacks, in a later frame, unless it is stopped. Addresses contain the project's key, so they must never be logged.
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
    // This address changes every hour, so that caches on the way do not answer with an old list.
    std::string GetVersionsUrl(const engine::DateTime& utcNow) const;

    void GetConfig(const std::string& version, OnResult onResult, OnError onError);
    void GetMeta(const std::string& version, OnResult onResult, OnError onError);
    void GetVersions(OnResult onResult, OnError onError);
    // That the service lacks the language is only logged as an error if the caller has no other one.
    void GetTranslations(const std::string& version, const std::string& language, bool hasOther, OnResult onResult,
                         OnError onError);
    void SetConfig(const std::string& version, const std::string& data, OnResult onResult, OnError onError);
    // Sets whether a version may be played.
    void SetActive(const std::string& version, bool isActive, OnResult onResult, OnError onError);
    void StopRequests();

    void OpenMarket() const;

private:
    using Requests = std::vector<std::shared_ptr<const engine::HttpAnswer>>;
    std::string projectKeyFor(const std::string& address) const;
    void change(const std::string& address, const std::string& form, OnResult onResult, OnError onError);
    void send(engine::HttpRequest request, OnResult onResult, OnError onError, bool mayBeMissing = false);

    engine::HttpClient& _http;
    const QuillopConfig& _settings;
    const engine::DeviceInfo& _device;
    // Owns the pending requests: once it is destroyed, their answers are ignored.
    std::shared_ptr<Requests> _pending = std::make_shared<Requests>();
};
