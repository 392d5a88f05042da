#pragma once
#include "achievements.hpp"
#include "engine/core/world.hpp"
#include "engine/ui/bars.hpp"
#include "engine/ui/scroll_view.hpp"
#include "engine/ui/special_adjusters.hpp"
#include "shell/menu/notifications.hpp"
#include "shell/texts/localize.hpp"
#include "shop/reward_views/reward_particles.hpp"

class BlockableService;

// The row of one achievement. It shows the current tier, and after a claim the next one.
class AchievementPanel : public RewardParticleAnimationPlayer, public engine::IIndexedElement {
public:
    void Construct(Achievements& achievements, const ConfigService& config);
    void Set(Achievement& tier);
    int Index() const override { return _index; }
    void SetIndex(int index) { _index = index; }
    void Claim();

    engine::Event<> OnClaim;

private:
    RewardConfig getRewardConfig() const override { return {{{RewardType::Diamonds, _tier->Reward()}}}; }
    ScreenPositionKey defaultStart() const override { return ScreenPositionKey::SinglePointerPosition; }
    void update();
    void showCondition();

    engine::Ref<Localize> nameText, conditionText, rewardText, levelText, progressText;
    engine::Ref<engine::Image> iconImage;
    engine::Ref<engine::Bar> progressBar;
    std::vector<engine::Ref<engine::Image>> starImages;
    engine::SpriteName emptySprite, fullSprite;
    std::vector<engine::Ref<engine::Node>> _whileOpen, _whileClaimable, _whenClaimed;
    engine::Ref<Localize> _claimText;  // shows the reward on the button
    int _index = 0;
    Achievement* _tier = nullptr;
    Achievements* _achievements = nullptr;
    const ConfigService* _config = nullptr;
    engine::Subscription _progress;
    DESCRIBE(AchievementPanel,
             (nameText, conditionText, rewardText, levelText, progressText, iconImage, progressBar, starImages,
              emptySprite, fullSprite, _whileOpen, _whileClaimable, _whenClaimed, _claimText, OnClaim, Claim),
             RewardParticleAnimationPlayer)
};

// Shows a row for each achievement, and scrolls to the first one whose reward can be claimed.
class UIAchievements : public engine::Component {
public:
    void Construct(Achievements& achievements) { _achievements = &achievements; }

private:
    void OnStart() override;

    engine::Template<AchievementPanel> achievementElementPrefab;
    engine::Ref<engine::Node> content;
    engine::Ref<engine::ScrollView> _list;
    Achievements* _achievements = nullptr;
    DESCRIBE(UIAchievements, (achievementElementPrefab, content, _list))
};

// Shows how many of all tiers are completed, as text ({0} of {1}) and as a bar.
class LocalizeAchievementsCompleted : public engine::Component {
public:
    void Construct(Achievements& achievements) { _achievements = &achievements; }

private:
    void OnStart() override;
    void show();

    engine::Ref<Localize> _text;
    engine::Ref<engine::Bar> _bar;
    Achievements* _achievements = nullptr;
    DESCRIBE(LocalizeAchievementsCompleted, (_text, _bar))
};

// The badge on the menu entry. It is shown while rewards can be claimed, and no tutorial blocks the screen.
class AchievementNotification : public MenuNotification {
public:
    void Construct(Achievements& achievements, BlockableService& blockables);
    bool ShouldShowNotification() override;

private:
    int count() override { return _achievements->AmountClaimable(); }

    const Achievements* _achievements = nullptr;
    BlockableService* _blockables = nullptr;
    DESCRIBE(AchievementNotification, (), MenuNotification)
};
