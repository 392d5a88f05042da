#pragma once
#include <deque>

#include "engine/core/describe.hpp"
#include "engine/records/date_time.hpp"
#include "foundation/config/kinds.hpp"
#include "foundation/observable.hpp"
#include "foundation/repository.hpp"

class TimeSyncService;

// The data that only a boss town has: its timed session, the rewards claimed in it, and values that a reset keeps.
class BossTownData {
public:
    static constexpr auto Version = "BossTownData_v1";
    static constexpr auto Identity = "_bossTownType";

    BossTownData() = default;
    BossTownData(::BossTownType type, engine::DateTime utcNow) : _bossTownType(type), _timeOfReset(utcNow) {}

    ::BossTownType BossTownType() const { return _bossTownType; }

    Observable<bool> Active;         // from the start of a session until its reset, so also after its time is up
    Observable<bool> ReadyForReset;  // the session's time is up
    Observable<engine::DateTime>& TimeOfReset() { return _timeOfReset; }  // in UTC
    // The time of reset as it was before it was corrected, because a clock was wrong.
    std::optional<engine::DateTime> UncorrectedTimeOfReset;
    // Length of the next session in seconds, and the whole length of a running one. Negative until it is read from the
    // configuration.
    Observable<double>& TimeForNextSessionInSeconds() { return _timeForNextSessionInSeconds; }

    Observable<std::vector<int>> RewardClaimedOfLevel;
    Observable<int> CurrentInfinitRewardLevelCondition = -1;  // the level of the next repeating reward
    bool IsRewardOfLevelClaimed(int level) const;
    void SetRewardClaimedOfLevel(int level);
    void ResetRewardClaimed();

    // A reset keeps the following values.
    Observable<int> HighestLevelReached = -1;
    Observable<bool>& NextSettingUnlocked() { return _nextSettingUnlocked; }
    Observable<bool> RegionUnlockAnimationPlayed;

    // The following values are not saved.
    Observable<int> CurrentBossTownLevel = -1;
    Observable<int> RewardsToClaim;  // how many rewards can be claimed, the next region included

private:
    ::BossTownType _bossTownType = ::BossTownType::Unset;
    Observable<engine::DateTime> _timeOfReset;
    Observable<double> _timeForNextSessionInSeconds = -1;
    Observable<bool> _nextSettingUnlocked;

    DESCRIBE(BossTownData, (_bossTownType, _timeOfReset, UncorrectedTimeOfReset, _timeForNextSessionInSeconds,
                            _nextSettingUnlocked, HighestLevelReached, RewardClaimedOfLevel, Active, ReadyForReset,
                            CurrentInfinitRewardLevelCondition, RegionUnlockAnimationPlayed))
};

// The records of all boss towns. A reference to one stays valid until the game ends.
class BossTownDatas {
public:
    static constexpr auto Version = "BossTownDatas_v1";

    std::deque<BossTownData>& Data() { return _data; }

private:
    std::deque<BossTownData> _data;
    DESCRIBE(BossTownDatas, (_data))
};

class BossTownDataRepository : public GenericDataRepository<BossTownDatas, SaveKey::BossTownData> {
public:
    BossTownDataRepository(Repositories& all, const TimeSyncService& clock)
        : GenericDataRepository(all), _clock(clock) {}

    BossTownData& GetBossTownData(BossTownType type);  // creates the record if there is none

private:
    const TimeSyncService& _clock;
};
