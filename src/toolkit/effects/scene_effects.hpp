#pragma once
#include "engine/core/world.hpp"
#include "engine/motion/animator.hpp"
#include "engine/sound/sounds.hpp"
#include "engine/ui/particles.hpp"

class ISoundService;

// An effect on the whole screen after something was used. It destroys itself when it is over.
class OneTimeUIAnimation : public engine::Component {
public:
    enum class ConstructionOption { TimeWarpEffect, RetrainEfffect, PotionEffect };
    BOOST_DESCRIBE_NESTED_ENUM(ConstructionOption, TimeWarpEffect, RetrainEfffect, PotionEffect)

    engine::Event<> OnFinished;

private:
    void OnStart() override { Start(end()); }
    engine::Routine end();

    float _timeTillDestruct = 2;
    engine::Ref<engine::Node> _base;
    DESCRIBE(OneTimeUIAnimation, (_timeTillDestruct, _base))
};

// Creates the OneTimeUIAnimations beneath its node.
class OneTimeUIAnimations : public engine::Component {
public:
    OneTimeUIAnimation& Create(OneTimeUIAnimation::ConstructionOption option) {
        return _prefabs.at(option).Create(Owner());
    }

private:
    std::map<OneTimeUIAnimation::ConstructionOption, engine::Template<OneTimeUIAnimation>> _prefabs;
    DESCRIBE(OneTimeUIAnimations, (_prefabs))
};

// Emits particles one by one, each of which reaches the target at the end of its life. Positions are relative to the
// particle system.
class ParticleSpawner : public engine::Component {
public:
    void Construct(engine::ParticleChance& chance) { _chance = &chance; }
    void Spawn(glm::vec2 from, glm::vec2 to, int amount) { Start(shoot(from, to, amount)); }

private:
    engine::Routine shoot(glm::vec2 from, glm::vec2 to, int amount);

    engine::ParticleChance* _chance = nullptr;
    engine::Ref<engine::ParticleSystem> spawnerParticleSystem;
    float duration = 1;
    float radius = 100;
    float size = 1;
    float delay = 0.1f;
    DESCRIBE(ParticleSpawner, (spawnerParticleSystem, duration, radius, size, delay))
};

// Emits particles in every frame. Their number depends on the progress of an animation, by a curve.
class AnimationBasedParticleEmission : public engine::Component {
public:
    void EvaluateCurvePosition(float position);

private:
    engine::Curve _emissionCurve;
    engine::Ref<engine::ParticleSystem> ps;
    DESCRIBE(AnimationBasedParticleEmission, (_emissionCurve, ps))
};

// Reports the progress of an animator's state to all AnimationBasedParticleEmissions beneath the animator.
class EmitParticlesAtPredifinedPositions : public engine::StateBehaviour {
    void OnEntered(engine::Animator& animator) override;
    void OnUpdated(engine::Animator& animator, float rounds) override;

    std::optional<std::vector<engine::Ref<AnimationBasedParticleEmission>>> _emitters;
    float _previousPosition = 0;
    DESCRIBE(EmitParticlesAtPredifinedPositions, (), engine::StateBehaviour)
};

// Celebrates a part of the interface that was just unlocked, and is then destroyed.
class FeatureUnlockedParticleSystem : public engine::Component {
public:
    void Construct(ISoundService& soundService) { _soundService = &soundService; }
    void StartParticleSystemAndDeleteAfterwards();

private:
    ISoundService* _soundService = nullptr;
    engine::Ref<engine::ParticleSystem> _particleSystem;
    engine::SoundName _audioClip;
    DESCRIBE(FeatureUnlockedParticleSystem, (_particleSystem, _audioClip))
};
