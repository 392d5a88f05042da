#include "boss_town_service.hpp"

#include "backend/time_sync_service.hpp"
#include "economy/production.hpp"
#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/text_tools.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shop/rewards.hpp"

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
        clock.Limit(boss.TimeOfReset(), engine::TimeSpan::FromSeconds(boss.TimeForNextSessionInSeconds()));
        Keep(boss.NextSettingUnlocked().Watch(
            [&regions, &boss] { regions.UnlockRegionBehind(boss.BossTownType(), boss.NextSettingUnlocked()); }));
    }
    if (!_bossTowns.empty())
        Keep(forwarder.Receive(RewardType::AdditionalBossTownHours, {this, &BossTownService::receiveHours}));
}

void BossTownService::completeFromConfig(BossTownData& boss) {
    if (*boss.TimeForNextSessionInSeconds() < 0)
        boss.TimeForNextSessionInSeconds() = _config.BossTownTimer(boss.BossTownType());
    if (*boss.CurrentInfinitRewardLevelCondition < 0)
        boss.CurrentInfinitRewardLevelCondition = _config.BossTownInfiniteRewardMinLevel(boss.BossTownType());
}

void BossTownService::StartBossTown(BossTownData& boss) {
    completeFromConfig(boss);
    boss.TimeOfReset() = _clock.UtcNow() + engine::TimeSpan::FromSeconds(boss.TimeForNextSessionInSeconds());
    boss.Active = true;
    boss.ReadyForReset = false;
}

void BossTownService::ResetBossTown(TownData& town) {
    if (!town.IsBossTown()) return;
    const BossTownType type = town.Template->bossTownType;
    BossTownData& boss = _repository.GetBossTownData(type);
    _towns.Reset(town);
    boss.ResetRewardClaimed();
    boss.Active = false;
    boss.TimeForNextSessionInSeconds() = _cheats.SessionSeconds.value_or(_config.BossTownTimer(type));
    boss.CurrentInfinitRewardLevelCondition = _config.BossTownInfiniteRewardMinLevel(type);
    _offline.OnOfflineTimeChange(town);  // earnings from before the reset are dropped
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
    if (boss.Active) boss.TimeOfReset() = end + engine::TimeSpan::FromSeconds(secondsToAdd);
    boss.TimeForNextSessionInSeconds() += secondsToAdd;
}

void BossTownService::AddBossTownTimeToCurrentTown(double secondsToAdd) {
    const TownData* town = _scenes.CurrentTown;
    if (!town) throw std::invalid_argument("There is no current town. Can't add additional boss town days.");
    if (!town->IsBossTown())
        throw std::invalid_argument(Format("The town with localtion ID {0} is no boss town.", town->LocationID));
    AddBossTownTime(_repository.GetBossTownData(town->Template->bossTownType), secondsToAdd);
}

// Hours that a boss town's reward grants go to that town. Other hours go to the boss town that is open, else to the
// first with a running session, else to the first of all.
void BossTownService::receiveHours(double hours) {
    const double seconds = hours * 3600;
    const TownData* town = _scenes.CurrentTown;
    if (_granting) return AddBossTownTime(*_granting, seconds);
    if (town && town->IsBossTown()) return AddBossTownTimeToCurrentTown(seconds);
    const auto running = std::ranges::find_if(
        _bossTowns, [this](const BossTown& each) { return each.Data.Active && !HasExpired(each.Data); });
    AddBossTownTime((running != _bossTowns.end() ? *running : _bossTowns.front()).Data, seconds);
}

const RewardConfig& BossTownService::ClaimBossTownReward(BossTownData& boss, int level) {
    if (boss.IsRewardOfLevelClaimed(level))
        throw std::logic_error(Format("The reward for boss town level {0} has already been claimed!", level));
    const RewardConfig* reward = _config.BossTownReward(boss.BossTownType(), level);
    if (!reward) throw std::invalid_argument(Format("There is no reward for level {0}", level));
    boss.SetRewardClaimedOfLevel(level);
    grant(boss, *reward);
    return *reward;
}

const RewardConfig& BossTownService::ClaimInfiniteBossTownReward(BossTownData& boss, int level) {
    const RewardConfig& reward = _config.BossTownInfiniteReward(boss.BossTownType());
    boss.SetRewardClaimedOfLevel(level);
    Observable<int>& nextLevel = boss.CurrentInfinitRewardLevelCondition;
    nextLevel += InfiniteRewardLevelStep(boss);
    grant(boss, reward);
    return reward;
}

int BossTownService::InfiniteRewardLevelStep(const BossTownData& boss) const {
    return std::max(_config.BossTownInfiniteRewardLevelStep(boss.BossTownType()), 1);
}

// Granting saves the game, so it is the last step of a claim.
void BossTownService::grant(BossTownData& boss, const RewardConfig& reward) {
    _granting = &boss;
    const engine::Subscription whileGranting([this] { _granting = nullptr; });
    _rewards.ClaimReward(reward);
}

void BossTownService::UnlockNextSetting(BossTownData& boss) { boss.NextSettingUnlocked() = true; }
