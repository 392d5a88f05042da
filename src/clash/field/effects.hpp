#pragma once
// Visual effects of a fight: blows, projectiles, hits and smoke. They have no influence on the damage or its timing.
#include "battle/turns/blows.hpp"
#include "engine/motion/curve.hpp"

namespace SFL::Clashes {

class Battle;
struct SceneInformation;

// Base of the views of units and buildings that can be attacked.
class AttackTargetView : public engine::Component {
public:
    virtual glm::vec3 AimPoint(const glm::vec3& from) const = 0;  // the point that a blow from `from` hits
};

// Finds the view of a unit or a building. Returns null if there is none.
struct AttackTargetViews {
    AttackTargetView* Find(const IUnitAttackTarget& target) const;

    std::map<const IUnitAttackTarget*, engine::Ref<AttackTargetView>> Views;
};

// Where an effect appears, and by how many degrees it is turned. At 0 it faces the camp.
struct EffectOrigin {
    glm::vec3 Position{0};
    float Heading = 0;
};

struct EffectTransformation {
    glm::vec3 _positionOffset{0};
    glm::vec3 _rotationOffset{0};
    glm::vec3 _scaleMultiplier{1};  // 0 on all axes: keep the template's scale
    float _delay = 0;
    DESCRIBE(EffectTransformation, (_positionOffset, _rotationOffset, _scaleMultiplier, _delay))
};

// The component on the root node of every effect.
class EffectControl : public engine::Component {
public:
    virtual void Adjust(const EffectTransformation& transformation, const EffectOrigin& origin);

private:
    DESCRIBE(EffectControl, ())
};

// An effect that is set in the design data. It can be empty.
struct GenericEffect {
    bool CanBeInstantiated() const { return !_template.Name.empty(); }
    void Instantiate(engine::Node& layer, const EffectOrigin& origin) const;

    engine::Template<EffectControl> _template;
    EffectTransformation _transformation;
    DESCRIBE(GenericEffect, (_template, _transformation))
};

// Creates an effect after its delay. It has a node of its own, so that the effect also appears if its cause is
// destroyed meanwhile.
class EffectSpawner : public engine::Component {
public:
    engine::Routine InstantiateAndSelfdestruct(GenericEffect effect, EffectOrigin origin);

private:
    DESCRIBE(EffectSpawner, ())
};

// Shows one blow. When the blow hits, it creates the hit effect of the attacker's side.
class AttackEffectControl : public EffectControl {
public:
    void Construct(const Blow& blow, Battle& battle, const AttackTargetViews& targets, const SceneInformation& scene);

protected:
    virtual void finalizeAttack(bool hasLanded);
    std::optional<glm::vec3> aimFrom(const glm::vec3& place) const;  // empty if the target has no view any more

    const Blow* _blow = nullptr;  // null when the blow is over

private:
    GenericEffect _attackerHitEffect, _defenderHitEffect;
    const AttackTargetViews* _targets = nullptr;
    const SceneInformation* _scene = nullptr;
    DESCRIBE(AttackEffectControl, (_attackerHitEffect, _defenderHitEffect), EffectControl)
};

// A projectile that flies to its target, follows it if it moves, and is destroyed at the end of the flight.
class ProjectileAttackEffectControl : public AttackEffectControl {
public:
    // A part of the projectile whose size changes during the flight.
    struct HeightAdjustment {
        engine::Ref<engine::Node> _part;
        engine::Curve _heightProcess = 1;
        DESCRIBE(HeightAdjustment, (_part, _heightProcess))
    };

    void Adjust(const EffectTransformation& transformation, const EffectOrigin& origin) override;

private:
    void OnLateFrame(float) override;
    void finalizeAttack(bool hasLanded) override;
    void fly(float shareOfTime);

    engine::Curve _movementProcess{{0, 0}, {1, 1}};  // share of the distance by share of the flight time
    std::vector<HeightAdjustment> _heightsAdjustingObjects;
    bool _pointsAhead = true;
    glm::vec3 _startPosition{0};
    DESCRIBE(ProjectileAttackEffectControl, (_movementProcess, _heightsAdjustingObjects, _pointsAhead),
             AttackEffectControl)
};

// Destroys its node some seconds after Prime was called, by an animation clip or an event.
class DestroyAfterSeconds : public engine::Component {
public:
    void Prime() { Owner().DestroyAfter(_seconds); }

private:
    float _seconds = 0;
    DESCRIBE(DestroyAfterSeconds, (_seconds, Prime))
};

// Destroys its node when all particles and model effects on it and beneath it have ended.
class DestroyAfterFinishingParticleSystems : public engine::Component {
    void OnFrame(float) override;
    DESCRIBE(DestroyAfterFinishingParticleSystems, ())
};

// Creates more parts for its node at the start. Parts that wait for their particle systems remain after the node is
// destroyed, until their particles have ended.
class InstantiateAfterStart : public engine::Component {
public:
    struct InstantiationObject {
        engine::Template<engine::Node> _template;
        engine::Ref<engine::Node> _parent;
        bool waitForParticleSystemsWhenParentIsDestroyed = true;
        DESCRIBE(InstantiationObject, (_template, _parent, waitForParticleSystemsWhenParentIsDestroyed))
    };

private:
    // A part that moves along with its anchor, but is not beneath it, because it would be destroyed together with it.
    struct Follower {
        engine::Ref<engine::Node> Part;
        engine::Ref<engine::Node> Anchor;
    };
    void OnStart() override;
    void OnLateFrame(float) override;
    void OnDisabled() override;

    std::vector<InstantiationObject> _toBeInstantiated;
    std::vector<Follower> _followers;
    DESCRIBE(InstantiateAfterStart, (_toBeInstantiated))
};

}
