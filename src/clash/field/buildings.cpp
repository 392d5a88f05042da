#include "buildings.hpp"

#include <glm/geometric.hpp>

#include "battle/battle.hpp"
#include "clash/scene/scene_information.hpp"

namespace SFL::Clashes {

static constexpr int RuinLevel = 3;

const CastleDamageEffect& ChooseHitEffect(const std::vector<CastleDamageEffect>& effects, float blow) {
    const CastleDamageEffect* chosen = &effects.at(0);
    for (const CastleDamageEffect& effect : effects) {
        if (blow < effect._maxDamagePercentile) break;
        chosen = &effect;
    }
    return *chosen;
}

int DamageLevelOf(float damage, float maxHealth) { return int(std::floor(damage / (maxHealth / 4))); }

void BuildingPart::Shake() {
    if (_model->Clip() == "idle" || _model->Clip() == "hit") _model->Play("hit");
}

void BuildingPart::OpenGate() {
    _secondsUntilClosing = _gateSeconds;
    if (_model->Clip() != "open") _model->Play("open");
}

void BuildingPart::SetDamageLevel(int level) {
    const int look = std::min(level, RuinLevel) + 1;
    if (look <= _model->Look()) return;
    _model->SetLook(look);
    _crumbleEffect.Instantiate(*_scene->ActiveUnitsLayer, {Owner().Position()});
}

void BuildingPart::OnFrame(float seconds) {
    if (_model->Clip() == "open") {
        _secondsUntilClosing -= seconds;
        if (_secondsUntilClosing <= 0) _model->Play("close");
    } else if (_model->Clip() != "idle" && _model->ClipShare() >= 1) {
        _model->Play("idle");
    }
}

void BuildingAnimationControl::Construct(Battle& battle, AttackTargetViews& targets, const SceneInformation& scene) {
    _battle = &battle;
    _views = &targets;
    _scene = &scene;
}

void BuildingAnimationControl::standFor(const IUnitAttackTarget& building) {
    _views->Views[&building] = this;
    Keep(_battle->State.Blows.Landed.Subscribe([this, &building](const Blow& blow) {
        if (blow.Target == &building) playHitAnimation(*blow.Attacker, blow.Damage());
    }));
}

glm::vec3 BuildingAnimationControl::AimPoint(const glm::vec3& from) const {
    const glm::vec3 origin = Owner().Position();
    const auto nearest = std::ranges::min_element(
        _targets, {}, [&](const glm::vec3& point) { return glm::distance(origin + point, from); });
    return nearest == _targets.end() ? origin : origin + *nearest;
}

void BuildingAnimationControl::spawnHitEffect(const Unit& attacker, float blow) {
    const glm::vec3 place = AimPoint(WorldPlace(attacker.Position));
    ChooseHitEffect(_hitEffects, blow)._effect.Instantiate(*_scene->ActiveUnitsLayer, {place});
}

void CastleAnimationControl::OnCreated() {
    DefenderViewModel& castle = _battle->Defender;
    standFor(castle);
    std::ranges::stable_sort(_hitEffects, {}, &CastleDamageEffect::_maxDamagePercentile);
    Keep(castle.OnDefenderAttacked.Subscribe({this, &CastleAnimationControl::showDamage}));
    Keep(castle.OnDefenderHealthDepleted.Subscribe({this, &CastleAnimationControl::collapse}));
    Keep(_battle->State.OnUnitSpawned.Subscribe([this](const Unit& unit) {
        if (!unit.IsAttacker() && unit.Values.MovementType == MovementType::Ground)
            partOf(unit.GetLane().Id).OpenGate();
    }));
}

BuildingPart& CastleAnimationControl::partOf(int laneId) const {
    return *_parts.at(std::min(std::size_t(laneId), _parts.size() - 1));
}

void CastleAnimationControl::playHitAnimation(const Unit& attacker, float damage) {
    partOf(attacker.GetLane().Id).Shake();
    spawnHitEffect(attacker, damage / _battle->Defender.MaxHealth());
}

void CastleAnimationControl::showDamage(const DefenderAttackedEventArgs& attack) {
    if (!attack.Attacker) {
        engine::LogError("Can't find castle attacker in lane.");
        return;
    }
    const int lane = attack.Attacker->GetLane().Id;
    _laneDamage[lane] += attack.Damage;
    partOf(lane).SetDamageLevel(DamageLevelOf(_laneDamage[lane], _battle->Defender.MaxHealth()));
}

void CastleAnimationControl::collapse() {
    for (const engine::Ref<BuildingPart>& part : _parts) part->SetDamageLevel(RuinLevel);
}

void SiegeCampAnimationControl::OnCreated() {
    standFor(_battle->Attacker);
    const AttackerResourcesViewModel& camp = _battle->Attacker.Resources;
    Keep(camp.Current().Subscribe([this, &camp] {
        _part->SetDamageLevel(DamageLevelOf(camp.Max - camp.Current(), camp.Max));
        if (camp.Current() <= 0) OnFallen();
    }));
}

void SiegeCampAnimationControl::playHitAnimation(const Unit& attacker, float damage) {
    _part->Shake();
    spawnHitEffect(attacker, damage);
    OnHit();
}

void CastleSoundControl::Construct(Battle& battle, ISoundService& sounds, const SoundDatabase& clips) {
    Keep(battle.Defender.OnDefenderAttacked.Subscribe([this, &sounds, &clips](const DefenderAttackedEventArgs&) {
        sounds.PlayInstancedSound(clips.CastleAttacked, {.Place = &Owner()});
    }));
    _fall = battle.Defender.OnDefenderHealthDepleted.Subscribe(this, [this, &sounds] {
        _fall.End();
        sounds.PlayInstancedSound(_fallSound);
    });
}

void SpriteRendererBlink::OnFixedStep(float seconds) {
    if (!_blinking) return;
    float& alpha = _spriteRenderer->Alpha;
    alpha = std::clamp(alpha + (_appearing ? seconds : -seconds) / _singleBlinkDuration, 0.f, 1.f);
    _appearing = _appearing ? alpha < 1 : alpha <= 0;
}

void ClashCastleBlink::OnEnabled() {
    _changes = _parameters->HighlightCastle.Watch(this, [this] { highlight(_parameters->HighlightCastle); });
}

void ClashCastleBlink::OnDisabled() {
    _changes.End();
    highlight(false);
}

void ClashCastleBlink::highlight(bool isOn) {
    _blinking = isOn;
    if (_castleOutline) _castleOutline->SetActive(isOn);
}

}
