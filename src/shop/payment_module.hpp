#pragma once
#include "engine/net/http.hpp"
#include "engine/platform/store.hpp"
#include "foundation/module_manager.hpp"

namespace engine {
class DeviceInfo;
class Preferences;
}
struct QuillopConfig;

// Asks the publisher's payment server whether the receipt of a purchase is valid.
class PaymentModule : public engine::Object, public IModule {
public:
    static constexpr int Tries = 3;
    static constexpr double SecondsBetweenTries = 5;

    PaymentModule(const QuillopConfig& settings, engine::HttpClient& http, engine::Preferences& preferences,
                  const engine::DeviceInfo& device);

    bool IsTestMode = false;

    // The callback gets false if the purchase was not confirmed in any attempt.
    engine::Routine Confirm(engine::StorePurchase purchase, engine::StoreProduct product,
                            engine::Callback<bool> whenDone);

private:
    engine::HttpRequest requestFor(const engine::StorePurchase& purchase, const engine::StoreProduct& product) const;

    const QuillopConfig& _settings;
    engine::HttpClient& _http;
    int _playerId;
};
