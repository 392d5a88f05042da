#pragma once
// What a fight spawns for the eye: blows, projectiles, hits and smoke. The battle times the damage; effects follow it.
#include "battle/turns/blows.hpp"
#include "engine/motion/curve.hpp"

namespace SFL::Clashes {

class Battle;
struct SceneInformation;

// The look of something that can be attacked.
class AttackTargetView : public engine::Component {
public:
    virtual glm::vec3 AimPoint(const glm::vec3& from) const = 0;  // where a blow from there meets it
};

// Finds the look of a unit or a building.
struct AttackTargetViews {
    AttackTargetView* Find(const IUnitAttackTarget& target) const;

    std::map<const IUnitAttackTarget*, engine::Ref<AttackTargetView>> Views;
};

// Where an effect appears, and how many degrees it is turned from facing the camp.
struct EffectOrigin {
    glm::vec3 Position{0};
    float Heading = 0;
};

struct EffectTransformation {
    glm::vec3 _positionOffset{0};
    glm::vec3 _rotationOffset{0};
    glm::vec3 _scaleMultiplier{1};  // 0 on all axes keeps the template's scale
    float _delay = 0;
    DESCRIBE(EffectTransformation, (_positionOffset, _rotationOffset, _scaleMultiplier, _delay))
};

// The root of every effect.
class EffectControl : public engine::Component {
public:
    virtual void Adjust(const EffectTransformation& transformation, const EffectOrigin& origin);

private:
    DESCRIBE(EffectControl, ())
};

// An effect of the design data. Without a template it shows nothing.
struct GenericEffect {
    bool CanBeInstantiated() const { return !_template.Name.empty(); }
    void Instantiate(engine::Node& layer, const EffectOrigin& origin) const;

    engine::Template<EffectControl> _template;
    EffectTransformation _transformation;
    DESCRIBE(GenericEffect, (_template, _transformation))
};

// Waits for the delay of an effect on a node of its own, so that the effect outlasts what has caused it.
class EffectSpawner : public engine::Component {
public:
    engine::Routine InstantiateAndSelfdestruct(GenericEffect effect, EffectOrigin origin);

private:
    DESCRIBE(EffectSpawner, ())
};

// Shows one blow, and spawns its hit effect when that lands.
class AttackEffectControl : public EffectControl {
public:
    void Construct(const Blow& blow, Battle& battle, const AttackTargetViews& targets, const SceneInformation& scene);

protected:
    virtual void finalizeAttack(bool hasLanded);
    std::optional<glm::vec3> aimFrom(const glm::vec3& place) const;  // none when the target's look is gone

    const Blow* _blow = nullptr;  // none once it has ended

private:
    GenericEffect _hitEffect;
    const AttackTargetViews* _targets = nullptr;
    const SceneInformation* _scene = nullptr;
    DESCRIBE(AttackEffectControl, (_hitEffect), EffectControl)
};

// A blow that flies to its target, also while that moves, and ends with its flight.
class ProjectileAttackEffectControl : public AttackEffectControl {
public:
    // A part that changes its size on the way.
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

    engine::Curve _movementProcess{{0, 0}, {1, 1}};  // the share of the way, by the share of the time
    std::vector<HeightAdjustment> _heightsAdjustingObjects;
    bool _pointsAhead = true;
    glm::vec3 _startPosition{0};
    DESCRIBE(ProjectileAttackEffectControl, (_movementProcess, _heightsAdjustingObjects, _pointsAhead),
             AttackEffectControl)
};

// Destroys its node some time after a clip or an event has called Prime.
class DestroyAfterSeconds : public engine::Component {
public:
    void Prime() { Owner().DestroyAfter(_seconds); }

private:
    float _seconds = 0;
    DESCRIBE(DestroyAfterSeconds, (_seconds, Prime))
};

// Destroys its node when nothing is left of the particles and model effects on it and beneath it.
class DestroyAfterFinishingParticleSystems : public engine::Component {
    void OnFrame(float) override;
    DESCRIBE(DestroyAfterFinishingParticleSystems, ())
};

// Gives its node more parts when it starts. Those that wait for their particles play out after it has gone.
class InstantiateAfterStart : public engine::Component {
public:
    struct InstantiationObject {
        engine::Template<engine::Node> _template;
        engine::Ref<engine::Node> _parent;
        bool waitForParticleSystemsWhenParentIsDestroyed = true;
        DESCRIBE(InstantiationObject, (_template, _parent, waitForParticleSystemsWhenParentIsDestroyed))
    };

private:
    // It lies beside the owner and follows its anchor, for what lies beneath a node is destroyed with it.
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
