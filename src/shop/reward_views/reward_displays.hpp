#pragma once
#include "engine/core/world.hpp"
#include "engine/motion/animator.hpp"
#include "engine/ui/image.hpp"
#include "foundation/config/reward_config.hpp"
#include "shell/texts/localize.hpp"

class RewardLooks;
class RewardService;
class SpareRewardService;
struct RewardTemplate;

// Shows the picture and the amount of one kind of reward. The amount replaces {0} in its text.
class RewardDisplay : public engine::Component {
public:
    void Construct(const RewardService& rewards, const TimeFormattingService& times);
    void Show(RewardType kind, double amount, const engine::SpriteName& picture);

private:
    void OnFrame(float seconds) override;
    void showAmount();
    std::string amountText() const;

    engine::Ref<engine::Image> _icon;
    engine::Ref<Localize> _amountText;
    bool _namesKind = false;  // shows "2 keys" instead of "2", with the text "reward.named.<kind>"
    const RewardService* _rewards = nullptr;
    const TimeFormattingService* _times = nullptr;
    RewardType _kind = RewardType::Unset;
    double _amount = 0;
    float _secondsSinceShown = 0;
    DESCRIBE(RewardDisplay, (_icon, _amountText, _namesKind))
};

// Shows the profile picture that a reward unlocks. Two pictures alternate.
class ProfileImageRewardDisplay : public engine::Component {
public:
    void ShowName(const std::vector<std::string>& ids);
    virtual void UpdateSprites(const std::vector<engine::SpriteName>& sprites);

private:
    engine::Ref<engine::Image> _baseImage, _secondImage;
    std::optional<engine::Ref<Localize>> _name;
    engine::Ref<engine::Animator> _animator;
    DESCRIBE(ProfileImageRewardDisplay, (_baseImage, _secondImage, _name, _animator))
};

// Shows the contents of a reward: a display for each kind, and then its profile pictures. A subclass provides the
// reward, and is asked again when parts of it may have become spare. Design data may replace the three templates.
class RewardsDisplay : public engine::Component {
public:
    void Construct(const RewardLooks& looks, SpareRewardService& spares);
    void updateRewardDisplays();

protected:
    virtual ::RewardConfig RewardConfig() const = 0;
    virtual const engine::Template<RewardDisplay>& getRewardDisplayPrefabFor(RewardType kind) const;
    virtual engine::SpriteName getRewardSprite(const RewardTemplate& look) const;
    void OnStart() override;

    const SpareRewardService& spares() const { return *_spares; }

    engine::Template<RewardDisplay> _defaultRewardDisplayPrefab{"DefaultRewardDisplay"};
    engine::Template<RewardDisplay> _itemRewardDisplayPrefab{"ItemRewardDisplay"};
    engine::Template<RewardDisplay> _hoursRewardDisplayPrefab{"HoursRewardDisplay"};

private:
    void updateProfileImages(const std::vector<std::string>& ids);

    engine::Ref<engine::Node> _hook;
    engine::Template<ProfileImageRewardDisplay> _profileImageRewardDisplayPrefab{"ProfileImageRewardDisplay"};
    const RewardLooks* _looks = nullptr;
    SpareRewardService* _spares = nullptr;
    std::vector<engine::Ref<RewardDisplay>> _displays;
    engine::Ref<ProfileImageRewardDisplay> _profileImages;
    DESCRIBE(RewardsDisplay, (_hook, _defaultRewardDisplayPrefab, _itemRewardDisplayPrefab, _hoursRewardDisplayPrefab,
                              _profileImageRewardDisplayPrefab))
};
