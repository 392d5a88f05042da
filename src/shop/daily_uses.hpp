#pragma once
#include "engine/core/container.hpp"
#include "engine/core/describe.hpp"
#include "engine/records/date_time.hpp"
#include "foundation/config/kinds.hpp"
#include "foundation/observable.hpp"
#include "foundation/repository.hpp"

class ConfigService;
class TimeSyncService;
class VIPService;

// How often the player has done something on one day.
struct ManagerUseData {
    static constexpr auto Version = "ManagerUseData_v1";

    Observable<int> Uses;
    engine::DateTime LastUse;  // the day to which Uses belongs

    DESCRIBE(ManagerUseData, (Uses, LastUse))
};

using ManagerUseDatas = std::map<std::string, ManagerUseData>;  // by the name of their UsageType
struct ManagerUseDatasRepository : GenericDataRepository<ManagerUseDatas, SaveKey::ManagerUseDatas> {
    using GenericDataRepository::GenericDataRepository;
};

// Counts the actions that are free only a few times a day. All counters return to 0 when a new day begins where the
// player is.
class DailyUseService : public engine::Hooks {
public:
    DailyUseService(ManagerUseDatasRepository& repository, const VIPService& vip, const ConfigService& config,
                    const TimeSyncService& clock);

    ManagerUseData& GetUseDataOf(UsageType usage);
    int UsesLeft(UsageType usage);           // at least 0
    double CostsOfNextUse(UsageType usage);  // in diamonds; 0 while uses are left
    void CountUse(UsageType usage);
    void RefundUse(UsageType usage);  // call it if the action has failed; the counter does not drop below 0

private:
    void Tick(float) override { followDate(); }  // resets the counters at midnight, for views that watch them
    void followDate();
    int balanceOf(UsageType usage);

    ManagerUseDatas& _counters;
    const VIPService& _vip;
    const ConfigService& _config;
    const TimeSyncService& _clock;
};
