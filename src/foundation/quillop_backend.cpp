#include "quillop_backend.hpp"

#include "engine/net/http.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/date_time.hpp"
#include "engine/records/encoding.hpp"
#include "quillop_config.hpp"
#include "text_tools.hpp"

using engine::EscapeForUrl;

std::string QuillopBackend::projectKeyFor(const std::string& address) const {
    const std::string key = _settings.KeyFor(address);
    return key.empty() ? "local" : key;
}

std::string QuillopBackend::ProjectUrl() const {
    return _settings.contentUrl + "/api/project/" + projectKeyFor(_settings.contentUrl);
}

std::string QuillopBackend::GetConfigUrl(const std::string& version) const {
    return ProjectUrl() + "/config/Config/" + EscapeForUrl(version);
}

std::string QuillopBackend::GetMetaUrl(const std::string& version) const {
    return Format("{0}/api/project/get/{1}/config/{2}/meta", _settings.contentUrl, projectKeyFor(_settings.contentUrl),
                  EscapeForUrl(version));
}

std::string QuillopBackend::GetVersionsUrl(const engine::DateTime& utcNow) const {
    return ProjectUrl() + Format("/versions${0}{1}{2}-{3}", utcNow.Year(), utcNow.Month(), utcNow.Day(), utcNow.Hour());
}

void QuillopBackend::GetConfig(const std::string& version, OnResult onResult, OnError onError) {
    send({GetConfigUrl(version)}, onResult, onError);
}

void QuillopBackend::GetMeta(const std::string& version, OnResult onResult, OnError onError) {
    send({GetMetaUrl(version)}, onResult, onError);
}

void QuillopBackend::GetVersions(OnResult onResult, OnError onError) {
    send({GetVersionsUrl(engine::DateTime::UtcNow())}, onResult, onError);
}

void QuillopBackend::GetTranslations(const std::string& version, const std::string& language, bool hasOther,
                                     OnResult onResult, OnError onError) {
    send({ProjectUrl() + "/translations/" + EscapeForUrl(version) + '/' + EscapeForUrl(language)}, onResult, onError,
         hasOther);
}

void QuillopBackend::SetConfig(const std::string& version, const std::string& data, OnResult onResult,
                               OnError onError) {
    const std::string form = "configName=Config&data=" + EscapeForUrl(data) + "&versionNumber=" + EscapeForUrl(version);
    change(_settings.uploadUrl, form, onResult, onError);
}

void QuillopBackend::SetActive(const std::string& version, bool isActive, OnResult onResult, OnError onError) {
    change(_settings.contentUrl + "/api/project/config/setActive",
           "versionNumber=" + EscapeForUrl(version) + "&active=" + (isActive ? "true" : "false"), onResult, onError);
}

void QuillopBackend::change(const std::string& address, const std::string& form, OnResult onResult, OnError onError) {
    send({address,
          "POST",
          form,
          {{"apikey", projectKeyFor(address)}, {"Content-Type", "application/x-www-form-urlencoded"}}},
         onResult, onError);
}

void QuillopBackend::send(engine::HttpRequest request, OnResult onResult, OnError onError, bool mayBeMissing) {
    const auto onAnswer = [=, wanted = std::weak_ptr(_pending)](const engine::HttpAnswer& answer) {
        if (wanted.expired()) return;
        if (answer.Result == answer.Success) {
            // Only the beginning is logged, as the answer may be a whole configuration.
            engine::LogInfo("request.isDone " + answer.Body.substr(0, 80));
            return onResult(answer.Body);
        }
        const bool isExpected = mayBeMissing && answer.Status == 404;
        (isExpected ? engine::LogInfo : engine::LogError)("request.isHttpError " + answer.Problem);
        onError(answer.Result == answer.HttpError ? Failure::HTTPError : Failure::NetworkError);
    };
    std::erase_if(*_pending, [](const auto& earlier) { return earlier->IsDone; });
    _pending->push_back(_http.Send(std::move(request), onAnswer));
}

void QuillopBackend::StopRequests() {
    const Requests stopped = std::move(*_pending);
    _pending = std::make_shared<Requests>();
    for (const auto& request : stopped)
        if (!request->IsDone) _http.Abort(request);
}

void QuillopBackend::OpenMarket() const { _device.Open(_settings.MarketUrl()); }
