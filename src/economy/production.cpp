#include "production.hpp"

#include "backend/save/data_save_handler.hpp"
#include "backend/time_sync_service.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "managers.hpp"
#include "timed_bonus.hpp"
#include "wallets.hpp"

using namespace engine;

static constexpr double backgroundSeconds = 1;  // between two payments to the towns that are not open
static constexpr double shortestAbsence = 1;    // the clock and the frames may differ by less
static constexpr double maxDaysAhead = 1;  // a time stamp that is further ahead of the clock comes from a wrong one

void OfflineTimeService::AddEarnings(TownData& town, DateTime from, DateTime to, double factor) {
    if (to <= from || town.BaseProductionPerSecond.IsEmpty()) return;
    town.OfflineTimeEarnings += town.BaseProductionPerSecond * (workedSeconds(town, from, to) * factor);
    town.OfflineTimeEarnings.Seconds += (to - from).TotalSeconds();
    OnOfflineTimeChange(town);
}

// Each second counts with the bonuses that were still running in it.
double OfflineTimeService::workedSeconds(const TownData& town, DateTime from, DateTime to) const {
    const auto [first, second] = std::minmax({_adBonus.BonusExpirationDate(), town.WorkerManagerData.BonusExpires});
    double seconds = 0;
    for (const DateTime change : {first, second, to}) {
        const DateTime end = std::clamp(change, from, to);
        seconds += (end - from).TotalSeconds() * _adBonus.ValueAt(from) * _foremen.FactorAt(town, from);
        from = end;
    }
    return seconds;
}

bool OfflineTimeService::ShouldShowPopup(const OfflineTimeData& earnings) const {
    return earnings.Seconds > _config.ProductionMinimumOfflineDuration() && !earnings.IsEmpty();
}

double OfflineTimeService::AdFactor() const { return _config.ProductionAdBonus(); }

void OfflineTimeService::GrantEarnings(TownData& town) {
    _currencies.AddCurrencies(town, std::exchange(town.OfflineTimeEarnings, {}));
}

void OfflineTimeService::GrantEarningsWithAdBonus(TownData& town) {
    town.OfflineTimeEarnings += town.OfflineTimeEarnings * (AdFactor() - 1);
    GrantEarnings(town);
}

ProductionService::ProductionService(KingdomData& kingdom, TickData& tick, const ConfigService& config,
                                     const TimeSyncService& clock, SoftCurrencyService& currencies,
                                     OfflineTimeService& offline, MessagingService& messages, DataSaveHandler& saves)
    : _kingdom(kingdom),
      _tick(tick),
      _config(config),
      _clock(clock),
      _currencies(currencies),
      _offline(offline),
      _messages(messages),
      _arrivals(messages.Subscribe(TownEvents::TownLoaded, [this](TownData& town) { open(&town); })),
      _departures(messages.Subscribe(TownEvents::TownUnloading, [this](TownData&) { open(nullptr); })),
      _stamps(saves.OnStamp.Subscribe({this, &ProductionService::settle})) {}

void ProductionService::Initialize() { settle(_clock.UtcNow()); }

// What is beyond the end of a tick is dropped.
static bool advance(float& progress, float step) {
    progress += step;
    if (progress < 1) return false;
    progress = 0;
    return true;
}

void ProductionService::FixedTick(float seconds) {
    _playedSeconds += seconds;
    if (!_openTown) return;
    const WorkerManagerData& foreman = _openTown->WorkerManagerData;
    const float step = seconds / _config.ProductionTickInSeconds();
    const bool isPlainDone = advance(_tick.Progress, step);
    const bool isFastDone = advance(_tick.ProgressWithManagerBonus, step * foreman.BonusFactor);
    if (foreman.BonusActive ? isFastDone : isPlainDone) produce(*_openTown);
}

void ProductionService::produce(TownData& town) {
    for (ProducerData* producer : town.GetProducerDatas()) {
        if (*producer->OutputLevel < 1) continue;
        _messages.Broadcast(ProducerEvents::ProducerTickFinished, *producer);
        producer->OnTickFinished();
        _currencies.AddCurrencies(town, {producer->TotalMoneyPerTick, producer->TotalGloryPerTick});
    }
}

void ProductionService::Tick(float) {
    const DateTime now = _clock.UtcNow();
    if (std::max((now - *_kingdom.TimeStamp).TotalSeconds(), _playedSeconds) >= backgroundSeconds) settle(now);
}

void ProductionService::open(TownData* town) {
    settle(_clock.UtcNow());
    _openTown = town;
}

// The time stamp never goes back, so that a clock that jumps back and forth brings no hour twice. While the clock is
// behind it, the time that is played still earns. Only a stamp that is far ahead is brought back, without pay.
void ProductionService::settle(DateTime until) {
    DateTime stamp = _kingdom.TimeStamp.value_or(until);
    const TimeSpan played{std::llround(std::exchange(_playedSeconds, 0) * TimeSpan::FromSeconds(1).Ticks)};
    if ((stamp - until).TotalDays() > maxDaysAhead) stamp = until - played;
    const TimeSpan earned = std::max(until - stamp, played);
    _kingdom.TimeStamp = stamp + earned;

    const DateTime from = until - earned;
    const DateTime back = (earned - played).TotalSeconds() < shortestAbsence ? from : until - played;
    for (TownData* town : _kingdom.GetTownDatas()) {
        _offline.AddEarnings(*town, from, back, _config.ProductionOfflineTimeProduction());
        if (town != _openTown) _offline.AddEarnings(*town, back, until, 1);
    }
}

void TownInitializer::Initialize() { _messages.Broadcast(TownEvents::TownLoaded, _town); }
