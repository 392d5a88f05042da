#pragma once
#include "engine/core/container.hpp"
#include "kingdom_data.hpp"

class ConfigService;
class DataSaveHandler;
class MessagingService;
class ProductionBonusService;
class SoftCurrencyService;
class TimeSyncService;
class WorkerManagerService;

// The progress of the current tick, from 0 to 1.
struct TickData {
    float Progress = 0;
    float ProgressWithManagerBonus = 0;  // used while the open town's foreman is working
};

// Stores what towns earn while the player is away, and pays it when the player collects it.
class OfflineTimeService {
public:
    OfflineTimeService(const ConfigService& config, SoftCurrencyService& currencies,
                       const ProductionBonusService& adBonus, const WorkerManagerService& foremen)
        : _config(config), _currencies(currencies), _adBonus(adBonus), _foremen(foremen) {}

    void AddEarnings(TownData& town, engine::DateTime from, engine::DateTime to, double factor);
    engine::Event<TownData&> OnOfflineTimeChange;

    bool ShouldShowPopup(const OfflineTimeData& earnings) const;
    double AdFactor() const;
    void GrantEarnings(TownData& town);
    void GrantEarningsWithAdBonus(TownData& town);

private:
    double workedSeconds(const TownData& town, engine::DateTime from, engine::DateTime to) const;

    const ConfigService& _config;
    SoftCurrencyService& _currencies;
    const ProductionBonusService& _adBonus;
    const WorkerManagerService& _foremen;
};

// Pays every second of the game clock exactly once: in ticks for the town that is open, and as offline earnings for all
// others. Time in which the game did not run is offline time for all towns.
class ProductionService : public engine::Hooks {
public:
    ProductionService(KingdomData& kingdom, TickData& tick, const ConfigService& config, const TimeSyncService& clock,
                      SoftCurrencyService& currencies, OfflineTimeService& offline, MessagingService& messages,
                      DataSaveHandler& saves);

private:
    void Initialize() override;
    void FixedTick(float seconds) override;
    void Tick(float) override;
    void produce(TownData& town);
    void open(TownData* town);
    void settle(engine::DateTime until);

    KingdomData& _kingdom;
    TickData& _tick;
    const ConfigService& _config;
    const TimeSyncService& _clock;
    SoftCurrencyService& _currencies;
    OfflineTimeService& _offline;
    MessagingService& _messages;
    TownData* _openTown = nullptr;  // set from TownLoaded to TownUnloading
    double _playedSeconds = 0;      // since the time stamp of the kingdom
    engine::Subscription _arrivals, _departures, _stamps;
};

// Bound in the scene of a town. Broadcasts that the town is open.
class TownInitializer : public engine::Hooks {
public:
    TownInitializer(TownData& town, MessagingService& messages) : _town(town), _messages(messages) {}

private:
    void Initialize() override;

    TownData& _town;
    MessagingService& _messages;
};
