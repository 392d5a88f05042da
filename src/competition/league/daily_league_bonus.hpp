#pragma once
#include "engine/core/container.hpp"
#include "engine/records/date_time.hpp"
#include "foundation/config/reward_config.hpp"
#include "foundation/repository.hpp"
#include "military/league/league_data.hpp"

class ConfigService;
class PlayerAliasViewModel;
class RewardService;
class TimeSyncService;

namespace SFL::DailyLeagueBonus {

// The time of the last daily bonus, and whether the next one is due.
struct DailyLeagueBonusData {
    static constexpr auto Version = "DailyLeagueBonusData_v1";

    Observable<engine::DateTime> LastBonusRecieved;  // in UTC
    Observable<bool> CanRecieveBonus;

    DESCRIBE(DailyLeagueBonusData, (LastBonusRecieved, CanRecieveBonus))
};

// Stores the data of the daily bonus. A new player gets the first bonus one interval after the first start of the game.
class DailyLeagueBonusDataRepository
    : public GenericDataRepository<DailyLeagueBonusData, SaveKey::DailyLeagueBonusData> {
public:
    DailyLeagueBonusDataRepository(Repositories& all, const TimeSyncService& clock)
        : GenericDataRepository(all), _clock(clock) {}

private:
    void LoadDataSpecific() override;

    const TimeSyncService& _clock;
};

// One kind of reward in a bonus, and its amount.
struct DailyLeagueBonusReward {
    ::RewardType RewardType = ::RewardType::Unset;
    double AmountNumber = 0;
};
using DailyLeagueBonusRewards = std::vector<DailyLeagueBonusReward>;

// Decides when the next bonus is due, and pays it. Only ranked players with a public name get one. If several intervals
// pass, there is still only one bonus.
class DailyLeagueBonusService : public engine::Hooks {
public:
    DailyLeagueBonusService(DailyLeagueBonusDataRepository& repository, const League::LeagueData& standing,
                            const PlayerAliasViewModel& alias, const ConfigService& config,
                            const TimeSyncService& clock, RewardService& rewards)
        : _data(repository.Data()),
          _standing(standing),
          _alias(alias),
          _config(config),
          _clock(clock),
          _rewards(rewards) {}

    const Observable<bool>& CanRecieveBonus() const { return _data.CanRecieveBonus; }
    bool PaysThePlayer() const;
    DailyLeagueBonusRewards CreateRewards() const { return RewardsOf(_standing.CurrentPlayerLeague); }
    DailyLeagueBonusRewards RewardsOf(int league) const;        // empty for a league that does not exist
    void ClaimRewards(const DailyLeagueBonusRewards& rewards);  // does nothing unless the bonus is due

private:
    void Tick(float) override;

    DailyLeagueBonusData& _data;
    const League::LeagueData& _standing;
    const PlayerAliasViewModel& _alias;
    const ConfigService& _config;
    const TimeSyncService& _clock;
    RewardService& _rewards;
};

}
