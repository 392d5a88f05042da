#pragma once
// The two ends of the battlefield: the opponent's castle and the player's siege camp.
#include "battle/sides/players.hpp"
#include "effects.hpp"
#include "engine/scenery/views.hpp"
#include "engine/ui/canvas.hpp"
#include "shell/sound_service.hpp"

namespace SFL::Clashes {

struct CastleDamageEffect {
    float _maxDamagePercentile = 1;  // smallest blow for which this effect is used
    GenericEffect _effect;
    DESCRIBE(CastleDamageEffect, (_maxDamagePercentile, _effect))
};

// Returns the effect with the highest threshold that the blow reaches, or the first one if it reaches none. `effects`
// must be sorted by threshold, and not be empty.
const CastleDamageEffect& ChooseHitEffect(const std::vector<CastleDamageEffect>& effects, float blow);

// The number of whole quarters of the maximum health that were lost.
int DamageLevelOf(float damage, float maxHealth);

// A part of the castle or the camp. It shakes when it is hit, opens its gate for a unit, and looks more and more
// ruined.
class BuildingPart : public engine::Component {
public:
    void Construct(const SceneInformation& scene) { _scene = &scene; }

    void Shake();
    void OpenGate();
    void SetDamageLevel(int level);  // a lower level than before is ignored

private:
    void OnFrame(float seconds) override;

    engine::Ref<engine::ModelView> _model;
    float _gateSeconds = 1.6f;
    GenericEffect _crumbleEffect;
    float _secondsUntilClosing = 0;
    const SceneInformation* _scene = nullptr;
    DESCRIBE(BuildingPart, (_model, _gateSeconds, _crumbleEffect))
};

// Base of the views of both buildings. It shows the blows that hit the building, at the nearest of its target points.
class BuildingAnimationControl : public AttackTargetView {
public:
    void Construct(Battle& battle, AttackTargetViews& targets, const SceneInformation& scene);
    glm::vec3 AimPoint(const glm::vec3& from) const override;

protected:
    void standFor(const IUnitAttackTarget& building);
    virtual void playHitAnimation(const Unit& attacker, float damage) = 0;
    void spawnHitEffect(const Unit& attacker, float blow);

    Battle* _battle = nullptr;
    std::vector<CastleDamageEffect> _hitEffects;

private:
    std::vector<glm::vec3> _targets;  // relative to its node
    AttackTargetViews* _views = nullptr;
    const SceneInformation* _scene = nullptr;
    DESCRIBE(BuildingAnimationControl, (_hitEffects, _targets))
};

// Shows damage to the castle on the part behind the lane from which the blow came. Thresholds of hit effects are shares
// of the castle's health.
class CastleAnimationControl : public BuildingAnimationControl {
    void OnCreated() override;
    void playHitAnimation(const Unit& attacker, float damage) override;
    void showDamage(const DefenderAttackedEventArgs& attack);
    void collapse();
    BuildingPart& partOf(int laneId) const;

    std::vector<engine::Ref<BuildingPart>> _parts;  // index is the id of the lane
    std::map<int, float> _laneDamage;
    DESCRIBE(CastleAnimationControl, (_parts), BuildingAnimationControl)
};

// Shows the camp more ruined the fewer resources it has left. Thresholds of hit effects are points of damage.
class SiegeCampAnimationControl : public BuildingAnimationControl {
public:
    engine::Event<> OnHit, OnFallen;

private:
    void OnCreated() override;
    void playHitAnimation(const Unit& attacker, float damage) override;

    engine::Ref<BuildingPart> _part;
    DESCRIBE(SiegeCampAnimationControl, (_part, OnHit, OnFallen), BuildingAnimationControl)
};

// Plays the sounds of the castle: for every attack on it, and for its fall.
class CastleSoundControl : public engine::Component {
public:
    void Construct(Battle& battle, ISoundService& sounds, const SoundDatabase& clips);

private:
    engine::SoundName _fallSound;
    engine::Subscription _fall;
    DESCRIBE(CastleSoundControl, (_fallSound))
};

// Base of components that fade a canvas group in and out while it should blink.
class SpriteRendererBlink : public engine::Component {
protected:
    void OnFixedStep(float seconds) override;

    bool _blinking = false;

private:
    engine::Ref<engine::CanvasGroup> _spriteRenderer;
    float _singleBlinkDuration = 0.66f;
    bool _appearing = true;
    DESCRIBE(SpriteRendererBlink, (_spriteRenderer, _singleBlinkDuration))
};

// Shows a blinking outline around the castle while HighlightCastle is set in the fight's parameters.
class ClashCastleBlink : public SpriteRendererBlink {
public:
    void Construct(const Communication::GlobalFightParameters& parameters) { _parameters = &parameters; }

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void highlight(bool isOn);

    engine::Ref<engine::Node> _castleOutline;
    const Communication::GlobalFightParameters* _parameters = nullptr;
    engine::Subscription _changes;
    DESCRIBE(ClashCastleBlink, (_castleOutline), SpriteRendererBlink)
};

// Sets HighlightCastle in the fight's parameters as long as this component exists.
class ObjectLifetimeCastleBlink : public engine::Component {
public:
    void Construct(Communication::GlobalFightParameters& parameters) { _parameters = &parameters; }

private:
    void OnStart() override { _parameters->HighlightCastle = true; }
    void OnDestroyed() override { _parameters->HighlightCastle = false; }

    Communication::GlobalFightParameters* _parameters = nullptr;
    DESCRIBE(ObjectLifetimeCastleBlink, ())
};

}
