#pragma once
#include "engine/ui/particles.hpp"
#include "flying_icons.hpp"

class ISoundService;

// Shows the icons of one request. Its node is placed where they start, and destroyed when all are gone.
class UIParticleAnimation : public engine::Component {
public:
    void Construct(ISoundService& soundService, UIParticleService& service);
    void StartAnimation(const UIParticleAnimationData& data);

protected:
    virtual engine::Routine play() = 0;
    const UIParticleAnimationTemplate& look() const { return *_animationData.Template; }
    glm::vec2 endPosition() const;  // relative to its node
    void land(int number);
    void finish();

    UIParticleAnimationData _animationData;
    engine::Ref<engine::ParticleSystem> _particleSystem;
    std::vector<engine::Ref<engine::ParticleSystem>> _flashes;  // played when the icons appear

private:
    // The animation's routine ends when the node is switched off, so it could not destroy the node.
    void OnDisabled() override { Owner().Destroy(); }

    ISoundService* _soundService = nullptr;
    UIParticleService* _service = nullptr;
    DESCRIBE(UIParticleAnimation, (_particleSystem, _flashes))
};

// The icons burst out, drift, and then fly to their target one after another.
class CollectUIParticleAnimation : public UIParticleAnimation {
    struct Flight {
        glm::vec2 From;
        float Size;
    };
    engine::Routine play() override;
    void steer(engine::Particle& icon, const Flight& flight, float share) const;
    void sparkle(const engine::Ref<engine::ParticleSystem>& sparks, glm::vec2 position, int count) const;

    float _delayPerParticle = 0.1f;
    float _finalSizePercantage = 0.2f;
    float _collectEffectStartTweenAtPercentage = 0.9f;  // share of the template's lifetime
    float _collectEffectMovementTweenDuration = 1.5f;
    engine::Ease _flightEase = engine::Ease::Linear;
    float _flightSwing = 0;  // how far an icon's way is curved, as a multiple of the distance that it has drifted
    engine::Ref<engine::ParticleSystem> _trail, _landing;
    int _sparksPerLanding = 5;
    DESCRIBE(CollectUIParticleAnimation,
             (_delayPerParticle, _finalSizePercantage, _collectEffectStartTweenAtPercentage,
              _collectEffectMovementTweenDuration, _flightEase, _flightSwing, _trail, _landing, _sparksPerLanding),
             UIParticleAnimation)
};

// A fountain of icons without a target. It does not report any arrival.
class ClaimRewardUIParticleAnimation : public UIParticleAnimation {
    engine::Routine play() override;

    float _lifeTimeInSeconds = 2.3f;
    DESCRIBE(ClaimRewardUIParticleAnimation, (_lifeTimeInSeconds), UIParticleAnimation)
};

// A stream of icons. It is designed to rise by the height of the canvas; this class turns and scales it to reach the
// target.
class TapUIParticleAnimation : public UIParticleAnimation {
    engine::Routine play() override;
    void aim(float durationFactor);

    DESCRIBE(TapUIParticleAnimation, (), UIParticleAnimation)
};
