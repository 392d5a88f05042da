/*
 * Plays rewarded films and decides when the next one is allowed. Ads passes the outcome of a film
 * to one of three handlers. AdTimingService keeps its counters in the kingdom's user data through
 * references, so a change here is a change to that data. The caller has to report each film with
 * AdWatched, as Ads does not do so itself.
 */
#include "ads.hpp"

#include "backend/time_sync_service.hpp"
#include "economy/kingdom_data.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/formatting.hpp"
#include "foundation/quillop_config.hpp"

Ads::Ads(engine::RewardedAds& service, const QuillopConfig& config) : _service(service) {
    service.Connect(config.adIdAndroid);
}

void Ads::Show(const std::string& placement, Handler onFinished, Handler onSkipped, Handler onError) {
    if (!_service.IsReady(placement)) return onError(ERROR_NO_AD_READY);
    // The lambda copies the placement and the handlers, because the result may arrive after Show
    // has returned.
    _service.Show(placement, [=](engine::AdResult result) {
        if (result == engine::AdResult::Skipped) {
            engine::LogInfo("Ads skipped");
            onSkipped(placement);
        } else if (result == engine::AdResult::Finished) {
            engine::LogInfo("Ads finished");
            onFinished(placement);
        } else {
            engine::LogInfo("Ads onError");
            onError(placement);
        }
    });
}

AdTimingService::AdTimingService(KingdomData& kingdom, const ConfigService& config, const TimeSyncService& clock)
    : VideoAdsPermited(kingdom.UserData.Member<bool>("VideoAdsPermited")),
      _data(kingdom.UserData.Member<VideoAdData>("VideoAdData")),
      _config(config),
      _clock(clock) {
    clock.Limit(_data.LastPoolReset);
    clock.Limit(_data.LastAdWatchedDateTime);
    // A default date means that the pool was never reset, so the record is new.
    const bool isNew = _data.LastPoolReset == engine::DateTime();
    if (isNew || config.AdsResetPoolOnStart()) resetPool();
}

void AdTimingService::AdWatched() {
    _data.AdsWatchedFromPool += 1;
    _data.LastAdWatchedDateTime = _clock.UtcNow();
}

// The longer of two waits counts. With a pause of 30 seconds and a film 10 seconds ago, 20 remain;
// if the pool is also empty an hour before midnight, the result is 3600. A pause that is over
// gives a negative number, which becomes 0.
float AdTimingService::GetCountDownTime() {
    double seconds = 0;
    if (_config.AdsUseSecondsBetweenAds()) {
        const double sinceLast = (_clock.UtcNow() - _data.LastAdWatchedDateTime).TotalSeconds();
        seconds = _config.AdsSecondsBetweenAds() - sinceLast;
    }
    if (_config.AdsUsePoolSize() && isAdPoolEmpty()) {
        const engine::DateTime midnight = _clock.Today() + engine::TimeSpan::FromDays(1);
        seconds = std::max(seconds, (midnight - _clock.Now()).TotalSeconds());
    }
    return float(std::max(seconds, 0.0));
}

std::string AdTimingService::GetCountDownText() {
    // Rounding up keeps the text from reaching zero while the button is still locked: 0.4 seconds
    // are shown as 1.
    return TimeFormattingService::FormatTime(engine::TimeSpan::FromSeconds(std::ceil(GetCountDownTime())), false);
}

void AdTimingService::resetPool() {
    _data.LastPoolReset = _clock.UtcNow();
    _data.AdsWatchedFromPool = 0;
}

bool AdTimingService::isAdPoolEmpty() {
    const engine::DateTime last = _data.LastPoolReset.ToLocal();
    const engine::DateTime now = _clock.Now();
    // The pool is refilled by the first query on a later local day, so a mere question can change
    // the stored data. From 31 January to 1 February the month test applies, although the day
    // number falls.
    if (last.Year() < now.Year() || last.Month() < now.Month() || last.Day() < now.Day()) resetPool();
    return _config.AdsPoolSize() <= _data.AdsWatchedFromPool;
}
