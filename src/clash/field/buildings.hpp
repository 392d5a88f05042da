#pragma once
// The two ends of the battlefield: the opponent's castle and the player's siege camp.
#include "battle/sides/players.hpp"
#include "effects.hpp"
#include "engine/scenery/views.hpp"
#include "engine/ui/canvas.hpp"
#include "shell/sound_service.hpp"

namespace SFL::Clashes {

struct CastleDamageEffect {
    float _maxDamagePercentile = 1;  // its threshold
    GenericEffect _effect;
    DESCRIBE(CastleDamageEffect, (_maxDamagePercentile, _effect))
};

// The last entry before the first threshold that the blow misses, or else the first one. The list must not be empty.
const CastleDamageEffect& ChooseHitEffect(const std::vector<CastleDamageEffect>& effects, float blow);

// One level for each quarter of the maximum health.
int DamageLevelOf(float damage, float maxHealth);

// A piece of castle or camp. It shakes at a hit, opens its gate for a unit, and crumbles.
class BuildingPart : public engine::Component {
public:
    void Construct(const SceneInformation& scene) { _scene = &scene; }

    void Shake();
    void OpenGate();
    void SetDamageLevel(int level);  // never back

private:
    void OnFrame(float seconds) override;

    engine::Ref<engine::ModelView> _model;
    float _gateSeconds = 1.6f;
    GenericEffect _crumbleEffect;
    float _secondsUntilClosing = 0;
    const SceneInformation* _scene = nullptr;
    DESCRIBE(BuildingPart, (_model, _gateSeconds, _crumbleEffect))
};

// Shows the blows that land on a building, at the nearest of its target points.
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
    std::vector<glm::vec3> _targets;  // seen from its node
    AttackTargetViews* _views = nullptr;
    const SceneInformation* _scene = nullptr;
    DESCRIBE(BuildingAnimationControl, (_hitEffects, _targets))
};

// The castle crumbles on the side of the lane that the blows come from. Its thresholds are shares of its health.
class CastleAnimationControl : public BuildingAnimationControl {
    void OnCreated() override;
    void playHitAnimation(const Unit& attacker, float damage) override;
    void showDamage(const DefenderAttackedEventArgs& attack);
    void collapse();
    BuildingPart& partOf(int laneId) const;

    std::vector<engine::Ref<BuildingPart>> _parts;  // by the lanes' ids
    std::map<int, float> _laneDamage;
    DESCRIBE(CastleAnimationControl, (_parts), BuildingAnimationControl)
};

// The camp falls apart with its resources. Its thresholds are points of damage.
class SiegeCampAnimationControl : public BuildingAnimationControl {
public:
    engine::Event<> OnHit, OnFallen;

private:
    void OnCreated() override;
    void playHitAnimation(const Unit& attacker, float damage) override;

    engine::Ref<BuildingPart> _part;
    DESCRIBE(SiegeCampAnimationControl, (_part, OnHit, OnFallen), BuildingAnimationControl)
};

// The sounds of the castle: every attack on it, and its fall.
class CastleSoundControl : public engine::Component {
public:
    void Construct(Battle& battle, ISoundService& sounds, const SoundDatabase& clips);

private:
    engine::SoundName _fallSound;
    engine::Subscription _fall;
    DESCRIBE(CastleSoundControl, (_fallSound))
};

// Lets a canvas group fade in and out while it blinks.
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

// Shows a blinking outline around the castle while a lesson asks for it.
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

// The castle blinks for as long as this exists.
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
