#include "effects.hpp"

#include <glm/geometric.hpp>

#include "battle/battle.hpp"
#include "clash/scene/scene_information.hpp"
#include "engine/motion/tween.hpp"
#include "engine/scenery/views.hpp"
#include "engine/ui/particles.hpp"

namespace SFL::Clashes {

AttackTargetView* AttackTargetViews::Find(const IUnitAttackTarget& target) const {
    const auto found = Views.find(&target);
    return found == Views.end() ? nullptr : found->second.Get();
}

void EffectControl::Adjust(const EffectTransformation& transformation, const EffectOrigin& origin) {
    engine::Placement place = Owner().Local();
    place.Turn += transformation._rotationOffset + glm::vec3(0, origin.Heading, 0);
    if (transformation._scaleMultiplier != glm::vec3(0)) place.Scale *= transformation._scaleMultiplier;
    Owner().Place(place);
    Owner().MoveTo(origin.Position + transformation._positionOffset);
}

void GenericEffect::Instantiate(engine::Node& layer, const EffectOrigin& origin) const {
    if (!CanBeInstantiated()) return;
    if (_transformation._delay <= 0) {
        _template.Create(layer).Adjust(_transformation, origin);
        return;
    }
    EffectSpawner& spawner = layer.AddChild("EffectSpawner").Add<EffectSpawner>();
    spawner.Start(spawner.InstantiateAndSelfdestruct(*this, origin));
}

engine::Routine EffectSpawner::InstantiateAndSelfdestruct(GenericEffect effect, EffectOrigin origin) {
    co_await engine::Seconds(effect._transformation._delay);
    effect._template.Create(*Owner().Parent()).Adjust(effect._transformation, origin);
    Owner().Destroy();
}

void AttackEffectControl::Construct(const Blow& blow, Battle& battle, const AttackTargetViews& targets,
                                    const SceneInformation& scene) {
    _blow = &blow;
    _targets = &targets;
    _scene = &scene;
    const auto whenOwn = [this](bool hasLanded) {
        return [this, hasLanded](const Blow& ended) {
            if (&ended != _blow) return;
            if (!IsDestroyed()) finalizeAttack(hasLanded);
            _blow = nullptr;
        };
    };
    Keep(battle.State.Blows.Landed.Subscribe(whenOwn(true)));
    Keep(battle.State.Blows.Lost.Subscribe(whenOwn(false)));
}

void AttackEffectControl::finalizeAttack(bool hasLanded) {
    if (!hasLanded) return;
    const GenericEffect& hit = _blow->Attacker->IsAttacker() ? _attackerHitEffect : _defenderHitEffect;
    hit.Instantiate(*_scene->ActiveUnitsLayer, {Owner().Position()});
}

std::optional<glm::vec3> AttackEffectControl::aimFrom(const glm::vec3& place) const {
    const AttackTargetView* target = _targets->Find(*_blow->Target);
    return target ? std::optional(target->AimPoint(place)) : std::nullopt;
}

void ProjectileAttackEffectControl::Adjust(const EffectTransformation& transformation, const EffectOrigin& origin) {
    AttackEffectControl::Adjust(transformation, origin);
    _startPosition = Owner().Position();
}

void ProjectileAttackEffectControl::OnLateFrame(float) {
    if (_blow) fly(_blow->Progress());
}

void ProjectileAttackEffectControl::finalizeAttack(bool hasLanded) {
    if (hasLanded) fly(1);
    AttackEffectControl::finalizeAttack(hasLanded);
    Owner().Destroy();
}

void ProjectileAttackEffectControl::fly(float shareOfTime) {
    const auto aim = aimFrom(_startPosition);
    if (!aim) return;
    const float share = _movementProcess(shareOfTime);
    Owner().MoveTo(glm::mix(_startPosition, *aim, share));
    if (_pointsAhead && *aim != _startPosition) engine::LookTowards(Owner(), *aim - _startPosition);
    for (const HeightAdjustment& each : _heightsAdjustingObjects)
        each._part->SetMotion({.Scale = glm::vec3(each._heightProcess(share))});
}

void DestroyAfterFinishingParticleSystems::OnFrame(float) {
    const bool isAlive =
        std::ranges::any_of(Owner().GetAll<engine::ModelEffect>(), &engine::ModelEffect::IsAlive) ||
        std::ranges::any_of(Owner().GetAll<engine::ParticleSystem>(), &engine::ParticleSystem::IsAlive);
    if (!isAlive) Owner().Destroy();
}

void InstantiateAfterStart::OnStart() {
    for (const InstantiationObject& entry : _toBeInstantiated) {
        engine::Node& anchor = entry._parent ? *entry._parent : Owner();
        if (entry.waitForParticleSystemsWhenParentIsDestroyed)
            _followers.push_back({&entry._template.Create(*Owner().Parent()), &anchor});
        else entry._template.Create(anchor);
    }
}

void InstantiateAfterStart::OnLateFrame(float) {
    for (const auto& [part, anchor] : _followers)
        if (part && anchor) part->MoveTo(anchor->Position());
}

void InstantiateAfterStart::OnDisabled() {
    for (const Follower& follower : std::exchange(_followers, {})) {
        if (!follower.Part) continue;
        for (engine::ParticleSystem* particles : follower.Part->GetAll<engine::ParticleSystem>()) particles->Stop();
        follower.Part->Add<DestroyAfterFinishingParticleSystems>();
    }
}

}
