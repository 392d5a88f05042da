#pragma once
#include "engine/core/container.hpp"
#include "engine/core/describe.hpp"
#include "engine/platform/rewarded_ads.hpp"
#include "engine/records/date_time.hpp"

class ConfigService;
class KingdomData;
class TimeSyncService;
struct QuillopConfig;

// Shows the video ads ("films") of the advertiser.
class Ads : public engine::Hooks {
public:
    static constexpr auto ERROR_NO_AD_READY = "error_no_ad_ready";
    static constexpr auto DefaultPlacement = "rewardedVideo";
    using Handler = engine::Callback<std::string>;

    Ads(engine::RewardedAds& service, const QuillopConfig& config);

    bool IsAdsAvailable() const { return _service.IsReady(DefaultPlacement); }
    void Show(const std::string& placement, Handler onFinished = {}, Handler onSkipped = {}, Handler onError = {});

private:
    engine::RewardedAds& _service;
};

// Counts the films that the player has watched today. All times are in UTC.
struct VideoAdData {
    static constexpr auto Version = "VideoAdData_v1";

    engine::DateTime LastPoolReset;
    float AdsWatchedFromPool = 0;
    engine::DateTime LastAdWatchedDateTime;

    DESCRIBE(VideoAdData, (LastPoolReset, AdsWatchedFromPool, LastAdWatchedDateTime))
};

// Limits the number of films per day, and sets a pause between two. It also stores whether the player has agreed to
// films.
class AdTimingService : public engine::Hooks {
public:
    AdTimingService(KingdomData& kingdom, const ConfigService& config, const TimeSyncService& clock);

    bool CheckAdOnCooldown() { return GetCountDownTime() > 0; }
    void AdWatched();
    float GetCountDownTime();  // seconds until the next film is allowed
    std::string GetCountDownText();

    bool& VideoAdsPermited;

private:
    void resetPool();
    bool isAdPoolEmpty();

    VideoAdData& _data;
    const ConfigService& _config;
    const TimeSyncService& _clock;
};
