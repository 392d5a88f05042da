#include "boss_town_service.hpp"

#include "backend/time_sync_service.hpp"
#include "economy/production.hpp"
#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/text_tools.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shop/rewards.hpp"

static constexpr double secondsInHour = 3600;

BossTownService::BossTownService(BossTownDataRepository& repository, KingdomData& kingdom,
                                 LoadedScenesDataRepository& scenes, const ConfigService& config,
                                 const TimeSyncService& clock, TownService& towns, OfflineTimeService& offline,
                                 RegionTownsService& regions, RewardService& rewards, RewardForwarder& forwarder,
                                 const BossTownCheats& cheats)
    : _repository(repository),
      _scenes(scenes.Data()),
      _config(config),
      _clock(clock),
      _towns(towns),
      _offline(offline),
      _rewards(rewards),
      _cheats(cheats) {
    for (TownData* town : kingdom.GetTownDatas()) {
        if (!town->IsBossTown()) continue;
        BossTownData& boss = repository.GetBossTownData(town->Template->bossTownType);
        _bossTowns.push_back({*town, boss});
        completeFromConfig(boss);
        correctTimeOfReset(boss);
        Keep(boss.NextSettingUnlocked().Watch(
            [&regions, &boss] { regions.UnlockRegionBehind(boss.BossTownType(), boss.NextSettingUnlocked()); }));
    }
    if (!_bossTowns.empty())
        Keep(forwarder.Receive(RewardType::AdditionalBossTownHours,
                               [this](double hours) { AddBossTownTime(townForHours(), hours * secondsInHour); }));
}

void BossTownService::completeFromConfig(BossTownData& boss) {
    if (*boss.TimeForNextSessionInSeconds() < 0)
        boss.TimeForNextSessionInSeconds() = _config.BossTownTimer(boss.BossTownType());
    const int nextLevel = boss.CurrentInfinitRewardLevelCondition;
    if (nextLevel < 0 || nextLevel > TownLevelService::MaxSavedLevel)
        boss.CurrentInfinitRewardLevelCondition = _config.BossTownInfiniteRewardMinLevel(boss.BossTownType());
}

// A session that seems to last too long began while the clock was ahead, or the clock is behind now. In the second
// case, a later start finds the clock right and puts the time back.
void BossTownService::correctTimeOfReset(BossTownData& boss) const {
    const auto longest = engine::TimeSpan::FromSeconds(boss.TimeForNextSessionInSeconds());
    const engine::DateTime uncorrected = boss.UncorrectedTimeOfReset.value_or(*boss.TimeOfReset());
    engine::DateTime time = uncorrected;
    if (_clock.Limit(time, longest)) {
        boss.UncorrectedTimeOfReset = uncorrected;
        _clock.Limit(boss.TimeOfReset(), longest);
    } else {
        boss.UncorrectedTimeOfReset.reset();
        boss.TimeOfReset() = uncorrected;
    }
}

void BossTownService::StartBossTown(BossTownData& boss) {
    completeFromConfig(boss);
    boss.TimeOfReset() = _clock.UtcNow() + engine::TimeSpan::FromSeconds(boss.TimeForNextSessionInSeconds());
    boss.UncorrectedTimeOfReset.reset();
    boss.Active = true;
    boss.ReadyForReset = false;
}

static RewardConfig sumOf(const std::vector<const RewardConfig*>& rewards) {
    RewardConfig sum{.rewards = {}, .packageRewards = {}, .profileImageRewards = {}};
    for (const RewardConfig* reward : rewards) {
        for (const auto& [kind, amount] : reward->rewards) sum.rewards[kind] += amount;
        std::ranges::copy(reward->packageRewards, std::back_inserter(sum.packageRewards));
        std::ranges::copy(reward->profileImageRewards, std::back_inserter(sum.profileImageRewards));
    }
    return sum;
}

void BossTownService::ResetBossTown(TownData& town) {
    if (!town.IsBossTown()) return;
    const BossTownType type = town.Template->bossTownType;
    BossTownData& boss = _repository.GetBossTownData(type);
    const RewardConfig unclaimed = sumOf(unclaimedRewards(town, boss));
    if (canUnlockNextSetting(town, boss)) UnlockNextSetting(boss);
    _towns.Reset(town);
    boss.ResetRewardClaimed();
    boss.Active = false;
    boss.TimeForNextSessionInSeconds() = _cheats.SessionSeconds.value_or(_config.BossTownTimer(type));
    boss.CurrentInfinitRewardLevelCondition = _config.BossTownInfiniteRewardMinLevel(type);
    _offline.OnOfflineTimeChange(town);  // earnings from before the reset are dropped
    if (!unclaimed.rewards.empty()) OnUnclaimedPaid(boss, grant(boss, unclaimed));
}

std::vector<const RewardConfig*> BossTownService::unclaimedRewards(const TownData& town,
                                                                   const BossTownData& boss) const {
    std::vector<const RewardConfig*> all;
    const BossTownType type = boss.BossTownType();
    for (const auto& [level, reward] : _config.BossTownRewards(type))
        if (level <= *town.Level && !boss.IsRewardOfLevelClaimed(level)) all.push_back(&reward);
    const int step = InfiniteRewardLevelStep(boss);
    for (int level = boss.CurrentInfinitRewardLevelCondition; level <= *town.Level; level += step)
        all.push_back(&_config.BossTownInfiniteReward(type));
    return all;
}

bool BossTownService::canUnlockNextSetting(const TownData& town, BossTownData& boss) const {
    const int level = _config.BossTownUnlockRegionLevel(boss.BossTownType());
    return level >= 0 && *town.Level >= level && !boss.NextSettingUnlocked();
}

int BossTownService::CountClaimable(const TownData& town, BossTownData& boss) const {
    return int(unclaimedRewards(town, boss).size()) + canUnlockNextSetting(town, boss);
}

void BossTownService::ResetNextFrame(TownData& town) { _toReset.push_back(&town); }

void BossTownService::Tick(float) {
    for (TownData* town : std::exchange(_toReset, {}))
        if (HasExpired(_repository.GetBossTownData(town->Template->bossTownType))) ResetBossTown(*town);
}

double BossTownService::SecondsLeft(BossTownData& boss) const {
    return boss.Active ? _clock.SecondsUntil(boss.TimeOfReset()) : *boss.TimeForNextSessionInSeconds();
}

double BossTownService::ShareOfTimeLeft(BossTownData& boss) const {
    const double length = boss.TimeForNextSessionInSeconds();
    return length > 0 ? std::min(SecondsLeft(boss) / length, 1.0) : 1;
}

bool BossTownService::HasExpired(BossTownData& boss) const { return boss.Active && SecondsLeft(boss) <= 0; }

// Time added to a session that has run out counts from now. Counted from the session's end, it could already be over.
void BossTownService::AddBossTownTime(BossTownData& boss, double secondsToAdd) {
    const engine::DateTime end = std::max(*boss.TimeOfReset(), _clock.UtcNow());
    const auto added = engine::TimeSpan::FromSeconds(secondsToAdd);
    if (boss.Active) boss.TimeOfReset() = end + added;
    if (boss.UncorrectedTimeOfReset) boss.UncorrectedTimeOfReset = *boss.UncorrectedTimeOfReset + added;
    boss.TimeForNextSessionInSeconds() += secondsToAdd;
}

void BossTownService::AddBossTownTimeToCurrentTown(double secondsToAdd) {
    const TownData* town = _scenes.CurrentTown;
    if (!town) throw std::invalid_argument("There is no current town. Can't add additional boss town days.");
    if (!town->IsBossTown())
        throw std::invalid_argument(Format("The town with localtion ID {0} is no boss town.", town->LocationID));
    AddBossTownTime(_repository.GetBossTownData(town->Template->bossTownType), secondsToAdd);
}

// The boss town that gets hours of other rewards than its own: the one that is open, else the first with a running
// session, else the first of all.
BossTownData& BossTownService::townForHours() {
    const TownData* town = _scenes.CurrentTown;
    if (town && town->IsBossTown()) return _repository.GetBossTownData(town->Template->bossTownType);
    const auto running = std::ranges::find_if(
        _bossTowns, [this](const BossTown& each) { return each.Data.Active && !HasExpired(each.Data); });
    return (running != _bossTowns.end() ? *running : _bossTowns.front()).Data;
}

RewardConfig BossTownService::ClaimBossTownReward(BossTownData& boss, int level) {
    if (boss.IsRewardOfLevelClaimed(level))
        throw std::logic_error(Format("The reward for boss town level {0} has already been claimed!", level));
    const RewardConfig* reward = _config.BossTownReward(boss.BossTownType(), level);
    if (!reward) throw std::invalid_argument(Format("There is no reward for level {0}", level));
    boss.SetRewardClaimedOfLevel(level);
    return grant(boss, *reward);
}

RewardConfig BossTownService::ClaimInfiniteBossTownReward(BossTownData& boss, int level) {
    const RewardConfig& reward = _config.BossTownInfiniteReward(boss.BossTownType());
    boss.SetRewardClaimedOfLevel(level);
    Observable<int>& nextLevel = boss.CurrentInfinitRewardLevelCondition;
    nextLevel += InfiniteRewardLevelStep(boss);
    return grant(boss, reward);
}

int BossTownService::InfiniteRewardLevelStep(const BossTownData& boss) const {
    return std::max(_config.BossTownInfiniteRewardLevelStep(boss.BossTownType()), 1);
}

// Hours go to the boss town that grants them. Granting the rest saves the game, so it is the last step of a claim.
RewardConfig BossTownService::grant(BossTownData& boss, const RewardConfig& reward) {
    const RewardConfig due = _rewards.Due(reward);
    const double hours = due.rewards.ValueOr(RewardType::AdditionalBossTownHours, 0);
    if (hours > 0) AddBossTownTime(boss, hours * secondsInHour);
    RewardConfig rest = due;
    rest.rewards.erase(RewardType::AdditionalBossTownHours);
    _rewards.ClaimReward(rest);
    return due;
}

void BossTownService::UnlockNextSetting(BossTownData& boss) { boss.NextSettingUnlocked() = true; }
