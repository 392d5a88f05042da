#pragma once
#include "engine/ui/canvas.hpp"
#include "shop/daily_bonus.hpp"
#include "shop/reward_views/reward_displays.hpp"
#include "shop/reward_views/reward_particles.hpp"

// One slot of a daily bonus card. It is collected, next or later. Slots of a hidden type show their reward only once it
// is collected.
class DailyBonusRewardEntry : public RewardEntry {
public:
    struct ConstructionData {
        DailyBonusCard Card;
        int Slot = 0;
    };
    void Construct(const ConstructionData& data, DailyBonusClaimService& claims);

    const DailyBonusCardData& Card() const { return *_data.Card; }
    int SortingPosition() const override { return _data.Slot; }
    RewardConfig VisibleReward() const;  // empty while the reward is hidden
    bool Buy();                          // for diamonds, before the day on which it is free

private:
    void OnCreated() override;
    void doClaim() override { _claims->Claim(*_data.Card); }
    void show();
    bool isHidden() const;

    engine::Ref<engine::Node> _whileNext, _whileClaimable, _whileClaimed, _whileHidden;
    engine::Ref<engine::CanvasGroup> _contents;
    ConstructionData _data;
    DailyBonusClaimService* _claims = nullptr;
    DESCRIBE(DailyBonusRewardEntry, (_whileNext, _whileClaimable, _whileClaimed, _whileHidden, _contents), RewardEntry)
};

// Shows the reward of a slot, unless it is hidden. How much Money a collected one has brought is not known any more, as
// the towns' earnings have changed.
class DailyBonusRewardsDisplay : public RewardsDisplay {
    ::RewardConfig RewardConfig() const override { return _entry->VisibleReward(); }
    const engine::Template<RewardDisplay>& getRewardDisplayPrefabFor(RewardType kind) const override;
    void OnStart() override;

    engine::Ref<DailyBonusRewardEntry> _entry;
    engine::Template<RewardDisplay> _collectedMoneyPrefab;
    DESCRIBE(DailyBonusRewardsDisplay, (_entry, _collectedMoneyPrefab), RewardsDisplay)
};

// Shows flying icons when the reward of a slot is collected or bought.
class DailyBonusParticleAnimationPlayer : public RewardEntryClaimParticleAnimationPlayer {
    RewardConfig getRewardConfig() const override { return _entry->VisibleReward(); }

    engine::Ref<DailyBonusRewardEntry> _entry;
    DESCRIBE(DailyBonusParticleAnimationPlayer, (_entry), RewardEntryClaimParticleAnimationPlayer)
};

// Marks slots that cannot be reached for free before the card expires.
class ShowOnDailyBonusRewardUnreachable : public engine::Component {
public:
    void Construct(const DailyBonusService& cards) { _cards = &cards; }

private:
    void OnEnabled() override { Start(follow()); }
    engine::Routine follow();

    engine::Ref<DailyBonusRewardEntry> _entry;
    std::vector<engine::Ref<engine::Node>> _marks;
    const DailyBonusService* _cards = nullptr;
    DESCRIBE(ShowOnDailyBonusRewardUnreachable, (_entry, _marks))
};
