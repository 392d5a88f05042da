/*
 * Times effects on the screen: some remove themselves after a while, others emit particles singly
 * or at the pace of an animation. For the latter, the state behaviour gathers the emitters on
 * entering and passes them its progress, which each turns into a count.
 */
#include "scene_effects.hpp"

#include <cmath>

#include "engine/core/assign.hpp"
#include "shell/sound_service.hpp"

engine::Routine OneTimeUIAnimation::end() {
    co_await engine::Seconds(_timeTillDestruct);
    _base->Destroy();
    OnFinished();
}

engine::Routine ParticleSpawner::shoot(glm::vec2 from, glm::vec2 to, int amount) {
    for (int i = 0; i < amount; ++i) {
        const glm::vec2 start = from + _chance->InCircle(radius);
        spawnerParticleSystem->Emit(
            {.Position = start, .Velocity = (to - start) / duration, .Size = size, .Lifetime = duration});
        co_await engine::Seconds(delay);
    }
}

void AnimationBasedParticleEmission::EvaluateCurvePosition(float position) {
    // The curve's value is cut to a whole number: 0.9 emits nothing, 2.7 emits two.
    if (const int count = _emissionCurve(position); count >= 1) ps->Emit(count);
}

void EmitParticlesAtPredifinedPositions::OnEntered(engine::Animator& animator) {
    if (_emitters) return;
    const auto all = animator.Owner().GetAll<AnimationBasedParticleEmission>();
    _emitters.emplace(all.begin(), all.end());
}

void EmitParticlesAtPredifinedPositions::OnUpdated(engine::Animator&, float rounds) {
    // Each round starts again at 0, so 2.25 rounds give 0.25.
    const float position = std::fmod(rounds, 1.f);
    // A position that has not changed, as with a paused animator, emits nothing.
    if (!engine::Assign(_previousPosition, position)) return;
    for (const auto& emitter : *_emitters)
        if (emitter) emitter->EvaluateCurvePosition(position);
}

void FeatureUnlockedParticleSystem::StartParticleSystemAndDeleteAfterwards() {
    _soundService->PlayInstancedSound(_audioClip);
    _particleSystem->Play();
    Owner().DestroyAfter(_particleSystem->Duration);
}
