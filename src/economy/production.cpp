#include "production.hpp"

#include "backend/save/data_save_handler.hpp"
#include "backend/time_sync_service.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "managers.hpp"
#include "timed_bonus.hpp"
#include "wallets.hpp"

using namespace engine;

static constexpr double backgroundSeconds = 1;  // between two payments to towns that are not open
static constexpr double shortestAbsence = 1;    // shorter differences between the game clock and the frames are ignored
static constexpr double maxDaysAhead = 1;       // a time stamp further in the future was written by a wrong clock

void OfflineTimeService::AddEarnings(TownData& town, DateTime from, DateTime to, double factor) {
    if (to <= from || town.BaseProductionPerSecond.IsEmpty()) return;
    town.OfflineTimeEarnings += town.BaseProductionPerSecond * (workedSeconds(town, from, to) * factor);
    town.OfflineTimeEarnings.Seconds += (to - from).TotalSeconds();
    OnOfflineTimeChange(town);
}

// The seconds between the two times, each multiplied by the bonuses that were active in it.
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

// Advances a tick and returns whether it is complete. The next tick begins at 0: a remainder is dropped.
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

// Pays all towns up to this time. The time stamp never moves back, so that a clock that jumps back and forth cannot pay
// the same hour twice. While the clock is behind the stamp, only time that is really played is paid. If the stamp is
// more than a day ahead, it is reset, and the jump is not paid.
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
