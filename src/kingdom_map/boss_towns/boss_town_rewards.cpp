#include "boss_town_rewards.hpp"

#include "boss_town_service.hpp"
#include "engine/ui/orientation.hpp"
#include "engine/ui/scroll_view.hpp"
#include "foundation/config/config_service.hpp"
#include "shop/rewards.hpp"

void BossTownPaidNotice::Construct(BossTownService& service, PopupHandler& popups) {
    Keep(service.OnUnclaimedPaid.Subscribe([this, &popups](BossTownData& boss, const RewardConfig& paid) {
        popups.Show(_popup, boss, RewardConfig(paid));
    }));
}

void BossTownRewardEntry::Construct(const ConstructionData& row, BossTownData& boss, BossTownService& service,
                                    const RewardService& rewards) {
    _rewards = &rewards;
    _bossTownData = &boss;
    _bossTownService = &service;
    _reward = row.RewardConfig;
    setLevelToReach(row.LevelToReach);

    const engine::Callback<> check{this, &BossTownRewardEntry::checkState};
    Keep(boss.CurrentBossTownLevel.Subscribe(check));
    Keep(boss.RewardClaimedOfLevel.Subscribe(check));
    Keep(boss.NextSettingUnlocked().Subscribe(check));
}

RewardConfig BossTownRewardEntry::RewardConfig() const { return Claimed() && _paid ? *_paid : _rewards->Due(_reward); }

void BossTownRewardEntry::setLevelToReach(int level) {
    _levelToReach = level;
    checkState();
    OnLevelToReachChange();
}

void BossTownRewardEntry::checkState() {
    SetClaimed(isClaimed());
    SetClaimable(!Claimed() && *_bossTownData->CurrentBossTownLevel >= _levelToReach);
}

bool BossTownDefaultRewardEntry::isClaimed() const { return _bossTownData->IsRewardOfLevelClaimed(LevelToReach()); }
void BossTownDefaultRewardEntry::doClaim() {
    _paid = RewardConfig();
    _bossTownService->ClaimBossTownReward(*_bossTownData, LevelToReach());
}

void BossTownInfiniteRewardEntry::doClaim() {
    _bossTownService->ClaimInfiniteBossTownReward(*_bossTownData, LevelToReach());
    setLevelToReach(_bossTownData->CurrentInfinitRewardLevelCondition);
}

bool BossTownUnlockRegionRewardEntry::isClaimed() const { return _bossTownData->NextSettingUnlocked(); }
void BossTownUnlockRegionRewardEntry::doClaim() { _bossTownService->UnlockNextSetting(*_bossTownData); }

void BossTownRewardEntriesList::Construct(BossTownData& boss, const BossTownService& service,
                                          const ConfigService& config, engine::OrientationStateChecker& orientation,
                                          engine::Tweens& tweens) {
    _bossTownData = &boss;
    _bossTownService = &service;
    _configService = &config;
    _orientationStateChecker = &orientation;
    _tweens = &tweens;
}

void BossTownRewardEntriesList::OnStart() {
    createEntries();
    Keep(_bossTownData->CurrentInfinitRewardLevelCondition.Subscribe({this, &BossTownRewardEntriesList::followReset}));
    Keep(_orientationStateChecker->OnDeviceOrientationChange.Subscribe([this] { Start(scrollToFirstClaimable()); }));
}

void BossTownRewardEntriesList::createEntries() {
    for (const auto& entry : std::exchange(_entries, {})) entry->Owner().Destroy();
    createLevelEntries();
    createInfiniteEntries();
    updateEntries();
    Start(scrollToFirstClaimable());
}

template <class Row>
Row& BossTownRewardEntriesList::add(const engine::Template<Row>& kind, int level, const RewardConfig& reward) {
    Row& row = kind.Create(*_entriesHook, BossTownRewardEntry::ConstructionData{level, reward});
    _entries.push_back(&row);
    return row;
}

// The row that unlocks the next region comes before the reward of the same level.
void BossTownRewardEntriesList::createLevelEntries() {
    const BossTownType type = _bossTownData->BossTownType();
    const int unlockLevel = _configService->BossTownUnlockRegionLevel(type);
    bool needsUnlockEntry = unlockLevel >= 0;
    for (const auto& [level, reward] : _configService->BossTownRewards(type)) {
        if (level >= unlockLevel && std::exchange(needsUnlockEntry, false))
            add(_unlockRegionRewardEntryPrefab, unlockLevel);
        add(_defaultRewardEntryPrefab, level, reward);
    }
    if (needsUnlockEntry) add(_unlockRegionRewardEntryPrefab, unlockLevel);
}

// For every level whose repeating reward was paid there is a claimed row. The row for the next payment comes last.
void BossTownRewardEntriesList::createInfiniteEntries() {
    const BossTownType type = _bossTownData->BossTownType();
    const RewardConfig& reward = _configService->BossTownInfiniteReward(type);
    const int first = _configService->BossTownInfiniteRewardMinLevel(type);
    const int next = std::max(first, *_bossTownData->CurrentInfinitRewardLevelCondition);
    const int step = _bossTownService->InfiniteRewardLevelStep(*_bossTownData);
    for (int level = first; level < next; level += step) add(_defaultRewardEntryPrefab, level, reward);

    _infiniteEntry = &add(_infiniteRewardEntryPrefab, next, reward);
    _infiniteEntry->OnBeforeClaim.Add(
        [this] { add(_defaultRewardEntryPrefab, _infiniteEntry->LevelToReach(), _infiniteEntry->RewardConfig()); });
    _infiniteEntry->OnClaim.Add([this] {
        updateEntries();
        Start(followInfiniteEntry());
    });
}

void BossTownRewardEntriesList::followReset() {
    if (*_bossTownData->CurrentInfinitRewardLevelCondition < _infiniteEntry->LevelToReach()) createEntries();
}

engine::Routine BossTownRewardEntriesList::scrollToFirstClaimable() {
    co_await engine::Seconds(0.5f);
    const auto claimable = std::ranges::find_if(_entries, [](const auto& entry) { return entry->Claimable(); });
    if (!_scrollRect->IsDragged()) scrollTo(claimable == _entries.end() ? *_entries.front() : **claimable);
}

// Claiming moves the repeating row down. Scrolling back to it waits until a double tap is over, so that the second tap
// does not claim the next reward.
engine::Routine BossTownRewardEntriesList::followInfiniteEntry() {
    co_await engine::Seconds(0.3f);
    if (!_scrollRect->IsDragged()) scrollTo(*_infiniteEntry);
}

// Scrolls until the row is at the top of the window, or the list at its end.
void BossTownRewardEntriesList::scrollTo(const RewardEntry& entry) {
    using engine::Rect;
    const auto topOf = [](const engine::Node& node) {
        const Rect& rect = *node.Get<Rect>();
        return (rect.ToAbove() * glm::vec3(rect.LowerLeft() + rect.Size(), 1)).y;
    };
    Rect& content = *_scrollRect->Content;
    const Rect& window = *_scrollRect->Owner().Get<Rect>();
    const float maxOffset = std::max(content.Size().y - window.Size().y, 0.f);
    const float offset = std::min(topOf(*_entriesHook->Children().front()) - topOf(entry.Owner()), maxOffset);
    const float atTop = (content.Pivot().y - 1) * content.Size().y;
    _scrolling.Kill();
    _scrolling = ChangeTo(content, &Rect::AnchoredPosition, &Rect::SetAnchoredPosition, {0, atTop + offset}, 0.3f);
    _tweens->Start(_scrolling.By(engine::Ease::QuadOut));
}

void BossTownRewardLevelToReach::OnCreated() {
    _rewardEntry->OnLevelToReachChange.Add({this, &BossTownRewardLevelToReach::show});
    show();
}

void BossTownRewardViewDisplayer::OnCreated() {
    _rewardEntry->OnClaimableChange.Add({this, &BossTownRewardViewDisplayer::show});
    _rewardEntry->OnClaimedChange.Add({this, &BossTownRewardViewDisplayer::show});
    show();
}

void BossTownRewardViewDisplayer::show() {
    if (_rewardEntry->Claimed()) _panel->SetActive(_showOnClaimed);
    else _panel->SetActive(_rewardEntry->Claimable() ? _showOnClaimable : _showOnNotClaimableAndNotClaimed);
}
