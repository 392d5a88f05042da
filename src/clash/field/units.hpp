#pragma once
#include "crowd.hpp"
#include "effects.hpp"
#include "engine/motion/timeline.hpp"
#include "engine/scenery/views.hpp"
#include "engine/ui/bars.hpp"
#include "engine/ui/label.hpp"
#include "shell/sound_service.hpp"

namespace engine {
class Interface;
}

namespace SFL::Clashes {

struct UIInformation;

// The view of a unit. It plays the clips of its model for walking, attacks, hits, death and victory.
class UnitAnimationControl : public AttackTargetView {
public:
    void Construct(const Unit& unit, Battle& battle, AttackTargetViews& targets, const SceneInformation& scene,
                   const engine::ModelLibrary& models);

    glm::vec3 AimPoint(const glm::vec3&) const override { return atHeight(0.55f); }
    glm::vec3 Top() const { return atHeight(1); }

private:
    struct AttackEffect {
        engine::Template<AttackEffectControl> _template;
        EffectTransformation _transformation;
        DESCRIBE(AttackEffect, (_template, _transformation))
    };

    void OnCreated() override;
    void OnFrame(float seconds) override;

    void playAttack(const IUnitAttackTarget& target);
    void launch(const Blow& blow);
    void playHealthLossEffect(float health);
    void playDeathAnimation();

    glm::vec3 frontPlace() const;
    glm::vec2 findStand();
    float wantedHeading() const;
    bool isBusyWith(const std::string& clip) const;
    void chooseClip();
    glm::vec3 atHeight(float share) const;

    engine::Ref<engine::ModelView> _body;
    // Offset from the field's position, so that two enemies in one field do not overlap.
    glm::vec3 _attackerPosition{0}, _defenderPosition{0};
    std::string _attackerTint, _defenderTint;  // name of a colour in the models' palette
    float _radius = 0.6f;                      // in metres, half of the unit's width
    engine::Ref<engine::Timeline> _arrival;
    engine::Ref<const engine::Clip> _attackerArrival, _defenderArrival;
    std::string _runningClip = "walk";
    std::vector<AttackEffect> _attackEffects;  // one for each effect of the unit's attack
    std::vector<GenericEffect> _attackAdditionalEffects;
    GenericEffect _spawnEffect, _hitEffect, _deathEffect, _depleteManaEffect;

    const Unit* _unit = nullptr;
    const Battle* _battle = nullptr;
    AttackTargetViews* _targets = nullptr;
    const SceneInformation* _scene = nullptr;
    const IUnitAttackTarget* _target = nullptr;
    glm::vec3 _tint{1};
    float _heading = 0;
    std::optional<CrowdMember> _crowd;  // set by Construct
    glm::vec2 _stand{0};                // x: in the world, y: metres behind the front of the crowd; both move smoothly
    float _flash = 0;                   // 1 at a hit, then falls to 0
    float _shownHealth = 0;
    bool _isWindingUp = false;
    DESCRIBE(UnitAnimationControl,
             (_body, _attackerPosition, _defenderPosition, _attackerTint, _defenderTint, _radius, _arrival,
              _attackerArrival, _defenderArrival, _runningClip, _attackEffects, _attackAdditionalEffects, _spawnEffect,
              _hitEffect, _deathEffect, _depleteManaEffect))
};

// The sounds of a unit. The attack sound starts early, so that it is loudest when the blow or shot leaves.
class UnitSoundControl : public engine::Component {
public:
    void Construct(const Unit& unit, ISoundService& sounds);

private:
    engine::Routine playAttackSound();
    void play(const engine::SoundName& sound);

    engine::SoundName _onAttackSound, _onTakeDamageSound, _onDeathSound;
    float _attackSoundLead = 0;
    const Unit* _unit = nullptr;
    ISoundService* _sounds = nullptr;
    DESCRIBE(UnitSoundControl, (_onAttackSound, _onTakeDamageSound, _onDeathSound, _attackSoundLead))
};

// The bar above a unit with its health and level. If the design data hides it at first, it appears with the first hit.
class UnitHealthbar : public engine::Component {
public:
    static float WidthFor(float maxHealth) { return std::clamp(maxHealth * 0.12f, 30.f, 120.f); }

    void Construct(const Unit& unit, UnitAnimationControl& look, const engine::Interface& interface);
    engine::Event<> OnDamage;

private:
    void OnCreated() override;
    void OnLateFrame(float seconds) override;
    float wantedRaise() const;
    void show(float health);

    engine::Ref<engine::Rect> _barBase;
    engine::Ref<engine::Image> _healthFillImage, _levelBackgroundImage;
    engine::Ref<engine::Bar> _loss;  // shows the health that was just lost, and shrinks after the fill
    engine::Ref<engine::Label> _levelText;
    engine::Colour _attackerHealthColor{1}, _defenderHealthColor{1};
    engine::Colour _attackerLevelColor{1}, _defenderLevelColor{1};

    const Unit* _unit = nullptr;
    engine::Ref<UnitAnimationControl> _look;
    const engine::Interface* _interface = nullptr;
    glm::vec2 _head{0};  // position of the unit's head, in pixels
    float _raise = 0;    // how far the bar is above that position, in pixels
    DESCRIBE(UnitHealthbar, (_barBase, _healthFillImage, _levelBackgroundImage, _loss, _levelText, _attackerHealthColor,
                             _defenderHealthColor, _attackerLevelColor, _defenderLevelColor, OnDamage))
};

// Creates the view and the health bar of every new unit.
class UnitViewSpawner : public engine::Component {
public:
    void Construct(Battle& battle, const SceneInformation& scene, const UIInformation& ui);

private:
    void show(const Unit& unit);

    engine::Template<UnitHealthbar> _healthbar;
    const SceneInformation* _scene = nullptr;
    const UIInformation* _ui = nullptr;
    DESCRIBE(UnitViewSpawner, (_healthbar))
};

}
