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

// How often something was done in a day.
struct ManagerUseData {
    static constexpr auto Version = "ManagerUseData_v1";

    Observable<int> Uses;
    engine::DateTime LastUse;  // the day that is counted

    DESCRIBE(ManagerUseData, (Uses, LastUse))
};

using ManagerUseDatas = std::map<std::string, ManagerUseData>;  // by the name of their UsageType
struct ManagerUseDatasRepository : GenericDataRepository<ManagerUseDatas, SaveKey::ManagerUseDatas> {
    using GenericDataRepository::GenericDataRepository;
};

// Counts what the player may do only a few times a day. All counters go back to 0 when the server's date changes.
class DailyUseService : public engine::Hooks {
public:
    DailyUseService(ManagerUseDatasRepository& repository, const VIPService& vip, const ConfigService& config,
                    const TimeSyncService& clock)
        : _counters(repository.Data()), _vip(vip), _config(config), _clock(clock) {}

    ManagerUseData& GetUseDataOf(UsageType usage);
    int UsesLeft(UsageType usage);           // at least 0
    double CostsOfNextUse(UsageType usage);  // in diamonds; 0 while uses are left
    void CountUse(UsageType usage);
    void RefundUse(UsageType usage);  // of a deed that has failed; the counter stays at 0 or above

private:
    void Tick(float) override { followDate(); }  // for views that watch a counter over midnight
    void followDate();
    int balanceOf(UsageType usage);

    ManagerUseDatas& _counters;
    const VIPService& _vip;
    const ConfigService& _config;
    const TimeSyncService& _clock;
};
