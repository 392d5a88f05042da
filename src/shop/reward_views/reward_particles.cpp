#include "reward_particles.hpp"

#include "reward_looks.hpp"

void RewardParticleAnimationPlayer::Construct(const RewardLooks& looks, UIParticleService& icons,
                                              ScreenPositionsRepository& positions) {
    _looks = &looks;
    _icons = &icons;
    _positions = &positions;
}

void RewardParticleAnimationPlayer::playParticleEffects() {
    const RewardConfig reward = getRewardConfig();
    std::vector<Effect> effects;
    for (const auto& [kind, amount] : reward.rewards) {
        if (kind == RewardType::Unset || !(amount > 0)) continue;
        const RewardTemplate* look = _looks->Templates().GetTemplateOf(kind);
        const Animation animation = look ? chooseAnimationTemplate(*look) : Animation();
        if (!animation) return;
        effects.push_back({kind, amount, animation});
    }
    Start(play(std::move(effects)));
}

RewardParticleAnimationPlayer::Animation RewardParticleAnimationPlayer::chooseAnimationTemplate(
    const RewardTemplate& look) const {
    return dynamic_cast<const UIParticleAnimationTemplate*>(look.ParticleAnimation.Get());
}

engine::Routine RewardParticleAnimationPlayer::play(std::vector<Effect> effects) {
    for (std::size_t i = 0; i < effects.size(); ++i) {
        if (i > 0) co_await engine::Seconds(_effectCreationTimeGap);
        start(effects[i]);
    }
    OnPlayed();
}

// The icons fly to the screen's own counter. Without one, they fly to the position in their template, or stay where
// they began.
void RewardParticleAnimationPlayer::start(const Effect& effect) {
    const std::string from = startKey();
    std::string to = RewardCounterTarget::KeyFor(effect.Kind);
    if (!_positions->HasKey(to)) to = KeyOf(effect.Template->EndPosition);
    if (!_positions->HasKey(to)) to = from;
    _icons->Request({.Template = effect.Template,
                     .Amount = std::ceil(effect.Amount),
                     .Type = UIParticleType::MenuParticle,
                     .StartPosition = from,
                     .EndPosition = to});
}

std::string RewardParticleAnimationPlayer::startKey() {
    if (_origin) {
        const std::string key = "RewardOrigin";
        _positions->AddPosition(key, **_origin);
        return key;
    }
    const std::string key = KeyOf(defaultStart());
    return _positions->HasKey(key) ? key : KeyOf(ScreenPositionKey::Center);
}

void RewardEntryClaimParticleAnimationPlayer::OnCreated() {
    Keep(_rewardEntry->OnClaim.Subscribe({this, &RewardParticleAnimationPlayer::playParticleEffects}));
}
