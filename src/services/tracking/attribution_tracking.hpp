#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"
#include "engine/platform/attribution.hpp"
#include "shop/shop.hpp"

namespace engine {
class DeviceInfo;
class HttpClient;
}
class KingdomData;
class MessagingService;
struct QuillopConfig;

// An event in the player's progress that is reported to the publisher.
class IAttributionTrackable {
public:
    virtual ~IAttributionTrackable() = default;
    virtual engine::AttributionEvent Event(const QuillopConfig& config) const = 0;
    std::string Token(const QuillopConfig& config) const { return Event(config).Token; }
};

class LevelAchievedAttributionTrackable : public IAttributionTrackable {
public:
    static constexpr auto PARAMETER_VALUE = "value";

    explicit LevelAchievedAttributionTrackable(int level) : _level(level) {}
    engine::AttributionEvent Event(const QuillopConfig& config) const override;

private:
    int _level;
};

class TutorialDoneAttributionTrackable : public IAttributionTrackable {
public:
    engine::AttributionEvent Event(const QuillopConfig& config) const override;
};

class PurchaseAttributionTrackable : public IAttributionTrackable {
public:
    PurchaseAttributionTrackable(const ProductInfo& productInfo, std::string transactionID)
        : _product(productInfo.Product), _transactionID(std::move(transactionID)) {}
    engine::AttributionEvent Event(const QuillopConfig& config) const override;

private:
    engine::StoreProduct _product;
    std::string _transactionID;
};

// Starts the service that counts where new players come from, and sends it events.
class AttributionTracker : public engine::Component {
public:
    static constexpr auto PARAMETER_USERID = "userID";
    static constexpr auto PARAMETER_PUREGAMEID = "puregameID";

    void Construct(engine::Attribution& service, const QuillopConfig& config, const engine::DeviceInfo& device,
                   engine::HttpClient& http);

    void Track(const IAttributionTrackable& trackable);
    void ToQuillopURL(bool isTesting, const std::string& eventId,
                      const std::string& value);  // sends the event to the publisher's own server

private:
    void OnCreated() override;
    std::map<std::string, std::string> identity() const;
    engine::Routine CallURL(std::string address);

    engine::AttributionEnvironment environment = engine::AttributionEnvironment::Sandbox;
    engine::AttributionLogLevel logLevel = engine::AttributionLogLevel::Info;
    engine::Attribution* _service = nullptr;
    const QuillopConfig* _config = nullptr;
    engine::HttpClient* _http = nullptr;
    std::string _userId;
    DESCRIBE(AttributionTracker, (environment, logLevel))
};

// Reports every new kingdom level, every finished step of a tutorial and every confirmed purchase.
class AttributionTracking : public engine::Component {
public:
    void Construct(KingdomData& kingdom, MessagingService& messenger, Shop& shop);

private:
    void OnStart() override;
    void trackLevel();
    void trackTutorial() { _tracker->Track(TutorialDoneAttributionTrackable()); }
    void TrackPurchase(const ProductInfo& product, const engine::StorePurchase& purchase);

    engine::Ref<AttributionTracker> _tracker;
    KingdomData* _kingdom = nullptr;
    MessagingService* _messenger = nullptr;
    Shop* _shop = nullptr;
    DESCRIBE(AttributionTracking, (_tracker))
};
