#include "attribution_tracking.hpp"

#include "economy/kingdom_data.hpp"
#include "engine/net/http.hpp"
#include "engine/records/encoding.hpp"
#include "foundation/messaging_service.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/text_tools.hpp"

engine::AttributionEvent LevelAchievedAttributionTrackable::Event(const QuillopConfig& config) const {
    return {"level", config.levelEventToken, {{PARAMETER_VALUE, std::to_string(_level)}}};
}

engine::AttributionEvent TutorialDoneAttributionTrackable::Event(const QuillopConfig& config) const {
    return {"tutorial", config.tutorialEventToken};
}

engine::AttributionEvent PurchaseAttributionTrackable::Event(const QuillopConfig& config) const {
    return {.Name = "purchase",
            .Token = config.purchaseEventToken,
            .Revenue = _product.Price,
            .Currency = _product.Currency,
            .TransactionId = _transactionID};
}

void AttributionTracker::Construct(engine::Attribution& service, const QuillopConfig& config,
                                   const engine::DeviceInfo& device, engine::HttpClient& http) {
    _service = &service;
    _config = &config;
    _http = &http;
    _userId = std::to_string(QuillopConfig::UserID(device));
}

void AttributionTracker::OnCreated() {
    _service->Start({.AppToken = _config->_attributionAppToken,
                     .AppSecret = _config->_attributionAppSecret,
                     .Environment = environment,
                     .LogLevel = logLevel,
                     .Log = [](const std::string& message) { engine::LogInfo(message); },
                     .StandingParameters = identity()});
}

std::map<std::string, std::string> AttributionTracker::identity() const {
    return {{PARAMETER_USERID, _userId}, {PARAMETER_PUREGAMEID, std::to_string(_config->gameId)}};
}

void AttributionTracker::Track(const IAttributionTrackable& trackable) {
    engine::AttributionEvent event = trackable.Event(*_config);
    event.Parameters.merge(identity());
    _service->Send(event);
}

void AttributionTracker::ToQuillopURL(bool isTesting, const std::string& eventId, const std::string& value) {
    const std::string& server = isTesting ? _config->trackingTestUrl : _config->trackingUrl;
    Start(CallURL(server + Format("/test_mob.php?unr={0}&ref={1}&spiel={2}&event={3}&value={4}", _userId, "qlhrmsteam",
                                  "Hearthmoor_app", engine::EscapeForUrl(eventId), engine::EscapeForUrl(value))));
}

engine::Routine AttributionTracker::CallURL(std::string address) {
    const auto answer = _http->Send({address});
    co_await answer;
    if (answer->Result == engine::HttpAnswer::Success) engine::LogInfo("Called " + address + " successfully");
    else engine::LogError("Error: " + answer->Problem + " when calling " + address);
}

void AttributionTracking::Construct(KingdomData& kingdom, MessagingService& messenger, Shop& shop) {
    _kingdom = &kingdom;
    _messenger = &messenger;
    _shop = &shop;
}

void AttributionTracking::OnStart() {
    Keep(_kingdom->Level.Subscribe({this, &AttributionTracking::trackLevel}));
    Keep(_messenger->Subscribe(TutorialEvents::TutorialStepFinished, {this, &AttributionTracking::trackTutorial}));
    Keep(_shop->OnPayment.Subscribe({this, &AttributionTracking::TrackPurchase}));
}

void AttributionTracking::trackLevel() {
    _tracker->Track(LevelAchievedAttributionTrackable(_kingdom->PureKingdomLevel()));
}

void AttributionTracking::TrackPurchase(const ProductInfo& product, const engine::StorePurchase& purchase) {
    _tracker->Track(PurchaseAttributionTrackable(product, purchase.TransactionId));
}
