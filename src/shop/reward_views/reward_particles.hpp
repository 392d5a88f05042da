#pragma once
#include "foundation/config/reward_config.hpp"
#include "reward_entries.hpp"
#include "toolkit/effects/flying_icons.hpp"

class RewardLooks;
struct RewardTemplate;

// A screen's own counter for one kind of reward. While it exists, icons of that kind fly to it.
class RewardCounterTarget : public FlyingIconTarget {
public:
    static std::string KeyFor(RewardType kind) { return "RewardCounter_" + engine::NameOf(kind); }
    std::string Key() const override { return KeyFor(_kind); }

private:
    RewardType _kind = RewardType::Diamonds;
    DESCRIBE(RewardCounterTarget, (_kind), FlyingIconTarget)
};

// Shows flying icons for a reward in front of all menus, one kind after another. A subclass provides the reward.
class RewardParticleAnimationPlayer : public engine::Component {
public:
    void Construct(const RewardLooks& looks, UIParticleService& icons, ScreenPositionsRepository& positions);

    void playParticleEffects();  // does nothing, and does not raise OnPlayed, if a template is missing
    engine::Event<> OnPlayed;    // raised when the last kind has started; at once for a reward without amounts

protected:
    using Animation = engine::Ref<const UIParticleAnimationTemplate>;
    virtual RewardConfig getRewardConfig() const = 0;
    virtual Animation chooseAnimationTemplate(const RewardTemplate& look) const;
    virtual ScreenPositionKey defaultStart() const { return ScreenPositionKey::Center; }

private:
    struct Effect {
        RewardType Kind;
        double Amount;
        Animation Template;
    };
    engine::Routine play(std::vector<Effect> effects);
    void start(const Effect& effect);
    std::string startKey();

    float _effectCreationTimeGap = 0.25f;
    // Where the icons appear; if empty, the position from defaultStart.
    std::optional<engine::Ref<engine::Node>> _origin;
    const RewardLooks* _looks = nullptr;
    UIParticleService* _icons = nullptr;
    ScreenPositionsRepository* _positions = nullptr;
    DESCRIBE(RewardParticleAnimationPlayer, (_effectCreationTimeGap, _origin, OnPlayed, playParticleEffects))
};

// Plays when its row is claimed. The icons start at the player's finger.
class RewardEntryClaimParticleAnimationPlayer : public RewardParticleAnimationPlayer {
protected:
    void OnCreated() override;
    ScreenPositionKey defaultStart() const override { return ScreenPositionKey::SinglePointerPosition; }

private:
    engine::Ref<RewardEntry> _rewardEntry;
    DESCRIBE(RewardEntryClaimParticleAnimationPlayer, (_rewardEntry), RewardParticleAnimationPlayer)
};
