#pragma once
// The popup that lists what a boss town pays for its levels.
#include "boss_town_views.hpp"
#include "engine/motion/tween.hpp"
#include "shell/views/popups.hpp"
#include "shop/reward_views/reward_displays.hpp"
#include "shop/reward_views/reward_particles.hpp"

namespace engine {
class OrientationStateChecker;
class ScrollView;
}

// A popup with rewards of one boss town. The one that lists them all opens without waiting in the popup queue, so that
// the popup that sells more time can open in front of it.
class BossTownRewardsPopup : public PopupViewModel, public IBossTownHolder {
public:
    void Construct(::BossTownData& boss) { _bossTownData = &boss; }
    ::BossTownData& BossTownData() const override { return *_bossTownData; }

private:
    ::BossTownData* _bossTownData = nullptr;
    DESCRIBE(BossTownRewardsPopup, (), PopupViewModel)
};

// Tells the player what a boss town has paid because its session ended with unclaimed rewards.
class BossTownPaidNotice : public engine::Component {
public:
    void Construct(BossTownService& service, PopupHandler& popups);

private:
    engine::Template<PopupViewModel> _popup;
    DESCRIBE(BossTownPaidNotice, (_popup))
};

class BossTownPaidRewardsDisplay : public RewardsDisplay {
public:
    void Construct(const ::RewardConfig& paid) { _paid = paid; }

private:
    ::RewardConfig RewardConfig() const override { return _paid; }

    ::RewardConfig _paid;
    DESCRIBE(BossTownPaidRewardsDisplay, (), RewardsDisplay)
};

// A reward that can be claimed once the town has reached a level.
class BossTownRewardEntry : public RewardEntry {
public:
    struct ConstructionData {
        int LevelToReach = 0;
        ::RewardConfig RewardConfig = {};
    };
    void Construct(const ConstructionData& row, BossTownData& boss, BossTownService& service,
                   const RewardService& rewards);

    int SortingPosition() const override { return _levelToReach; }
    int LevelToReach() const { return _levelToReach; }
    ::RewardConfig RewardConfig() const;  // what the row pays, or has paid
    engine::Event<> OnLevelToReachChange;

protected:
    void setLevelToReach(int level);
    virtual bool isClaimed() const = 0;

    BossTownData* _bossTownData = nullptr;
    BossTownService* _bossTownService = nullptr;
    std::optional<::RewardConfig> _paid;

private:
    void checkState();

    int _levelToReach = 0;
    ::RewardConfig _reward;
    const RewardService* _rewards = nullptr;
    DESCRIBE(BossTownRewardEntry, (), RewardEntry)
};

// A level reward that can be claimed once in each session.
class BossTownDefaultRewardEntry : public BossTownRewardEntry {
    bool isClaimed() const override;
    void doClaim() override;
    DESCRIBE(BossTownDefaultRewardEntry, (), BossTownRewardEntry)
};

// The repeating reward. Each claim moves it on to the next level at which it pays.
class BossTownInfiniteRewardEntry : public BossTownDefaultRewardEntry {
    void doClaim() override;
    DESCRIBE(BossTownInfiniteRewardEntry, (), BossTownDefaultRewardEntry)
};

// The reward that unlocks the next region. A reset does not lock the region again.
class BossTownUnlockRegionRewardEntry : public BossTownRewardEntry {
    bool isClaimed() const override;
    void doClaim() override;
    DESCRIBE(BossTownUnlockRegionRewardEntry, (), BossTownRewardEntry)
};

// Creates the rows of rewards, and scrolls to the first that can be claimed.
class BossTownRewardEntriesList : public RewardEntriesList {
public:
    void Construct(BossTownData& boss, const BossTownService& service, const ConfigService& config,
                   engine::OrientationStateChecker& orientation, engine::Tweens& tweens);

private:
    void OnStart() override;
    std::vector<engine::Ref<RewardEntry>> Entries() const override { return _entries; }
    void createEntries();
    void createLevelEntries();
    void createInfiniteEntries();
    template <class Row> Row& add(const engine::Template<Row>& kind, int level, const RewardConfig& reward = {});
    void followReset();
    engine::Routine scrollToFirstClaimable();
    engine::Routine followInfiniteEntry();
    void scrollTo(const RewardEntry& entry);

    engine::Template<BossTownDefaultRewardEntry> _defaultRewardEntryPrefab;
    engine::Template<BossTownUnlockRegionRewardEntry> _unlockRegionRewardEntryPrefab;
    engine::Template<BossTownInfiniteRewardEntry> _infiniteRewardEntryPrefab;
    engine::Ref<engine::ScrollView> _scrollRect;

    BossTownData* _bossTownData = nullptr;
    const BossTownService* _bossTownService = nullptr;
    const ConfigService* _configService = nullptr;
    engine::OrientationStateChecker* _orientationStateChecker = nullptr;
    engine::Tweens* _tweens = nullptr;
    std::vector<engine::Ref<RewardEntry>> _entries;  // ordered by creation
    engine::Ref<BossTownInfiniteRewardEntry> _infiniteEntry;
    engine::Tween _scrolling;
    DESCRIBE(BossTownRewardEntriesList,
             (_defaultRewardEntryPrefab, _unlockRegionRewardEntryPrefab, _infiniteRewardEntryPrefab, _scrollRect),
             RewardEntriesList)
};

// Puts the level of a row into the {0} of a text.
class BossTownRewardLevelToReach : public engine::Component {
    void OnCreated() override;
    void show() { _text->SetParameters(_rewardEntry->LevelToReach()); }

    engine::Ref<BossTownRewardEntry> _rewardEntry;
    engine::Ref<Localize> _text;
    DESCRIBE(BossTownRewardLevelToReach, (_rewardEntry, _text))
};

// Shows a panel only while its row is in certain states.
class BossTownRewardViewDisplayer : public engine::Component {
    void OnCreated() override;
    void show();

    engine::Ref<BossTownRewardEntry> _rewardEntry;
    engine::Ref<engine::Node> _panel;
    bool _showOnNotClaimableAndNotClaimed = true;
    bool _showOnClaimable = false;
    bool _showOnClaimed = false;
    DESCRIBE(BossTownRewardViewDisplayer,
             (_rewardEntry, _panel, _showOnNotClaimableAndNotClaimed, _showOnClaimable, _showOnClaimed))
};

// The row has room for the name of one reward. Of several it shows only the amounts.
class BossTownRewardEntryRewardsDisplay : public RewardsDisplay {
    ::RewardConfig RewardConfig() const override { return _entry->RewardConfig(); }
    const engine::Template<RewardDisplay>& getRewardDisplayPrefabFor(RewardType kind) const override {
        return RewardConfig().rewards.size() > 1 ? _oneOfSeveralPrefab
                                                 : RewardsDisplay::getRewardDisplayPrefabFor(kind);
    }

    engine::Ref<BossTownRewardEntry> _entry;
    engine::Template<RewardDisplay> _oneOfSeveralPrefab{"DefaultRewardDisplay"};
    DESCRIBE(BossTownRewardEntryRewardsDisplay, (_entry, _oneOfSeveralPrefab), RewardsDisplay)
};

class BossTownRewardEntryParticleAnimationPlayer : public RewardEntryClaimParticleAnimationPlayer {
    RewardConfig getRewardConfig() const override { return _entry->RewardConfig(); }

    engine::Ref<BossTownRewardEntry> _entry;
    DESCRIBE(BossTownRewardEntryParticleAnimationPlayer, (_entry), RewardEntryClaimParticleAnimationPlayer)
};
