#include "units.hpp"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "battle/battle.hpp"
#include "clash/scene/scene_information.hpp"
#include "engine/ui/interface.hpp"

namespace SFL::Clashes {

// The share of the remaining distance that a smoothed value covers in this time. A higher pace makes it faster.
static float approach(float seconds, float pace) { return 1 - std::exp(-seconds * pace); }

void UnitAnimationControl::Construct(const Unit& unit, Battle& battle, AttackTargetViews& targets,
                                     const SceneInformation& scene, const engine::ModelLibrary& models) {
    _tint = models.ColourOf(unit.IsAttacker() ? _attackerTint : _defenderTint);
    _unit = &unit;
    _battle = &battle;
    _targets = &targets;
    _scene = &scene;
    _shownHealth = unit.Health();
    _crowd.emplace(unit.SpawnID, _radius);
    targets.Views[&unit] = this;
    Keep(unit.AttackStarted.Subscribe({this, &UnitAnimationControl::playAttack}));
    Keep(unit.HealthChanged.Subscribe({this, &UnitAnimationControl::playHealthLossEffect}));
    Keep(unit.UnitDestroyed.Subscribe({this, &UnitAnimationControl::playDeathAnimation}));
    Keep(battle.State.Blows.Left.Subscribe({this, &UnitAnimationControl::launch}));
    Keep(unit.ManaDrained.Subscribe(
        [this] { _depleteManaEffect.Instantiate(*_scene->ActiveUnitsLayer, {Owner().Position()}); }));
    if (int(_attackEffects.size()) != unit.NumberOfAttackEffects())
        engine::LogError("Unit doesn't have as many attack effects as its attack has parts: " + Owner().Name);
}

void UnitAnimationControl::OnCreated() {
    _heading = wantedHeading();
    _stand = findStand();
    OnFrame(0);
    _arrival->PlayClip(_unit->IsAttacker() ? *_attackerArrival : *_defenderArrival);
    _spawnEffect.Instantiate(*_scene->ActiveUnitsLayer, {Owner().Position()});
}

void UnitAnimationControl::OnFrame(float seconds) {
    constexpr float flashSeconds = 0.18f;
    _flash = std::max(_flash - seconds / flashSeconds, 0.f);
    _body->SetTint(glm::mix(_tint, glm::vec3(1), _flash));
    if (_unit->IsKilled()) return;

    _stand = glm::mix(_stand, findStand(), approach(seconds, 3));
    _heading += std::remainder(wantedHeading() - _heading, 360.f) * approach(seconds, 10);
    const glm::vec3 front = frontPlace();
    const float behind = _stand.y * float(_unit->Direction());
    Owner().Place({{_stand.x, front.y, front.z + behind}, {0, _heading, 0}});
    chooseClip();
}

glm::vec3 UnitAnimationControl::frontPlace() const {
    return WorldPlace(_unit->Position) + (_unit->IsAttacker() ? _attackerPosition : _defenderPosition);
}

glm::vec2 UnitAnimationControl::findStand() {
    std::vector<const CrowdMember*> others;
    for (const Unit* other : _unit->GetLane().UnitsOf(_unit->Allegiance)) {
        const bool isInCrowd = other != _unit && other->Values.MovementType == _unit->Values.MovementType;
        const auto* look = isInCrowd ? dynamic_cast<const UnitAnimationControl*>(_targets->Find(*other)) : nullptr;
        if (look) others.push_back(&*look->_crowd);
    }
    const glm::vec3 front = frontPlace();
    _crowd->Place = {front.x, -front.z * float(_unit->Direction())};
    _crowd->Fields = _unit->CurrentField * _unit->Direction();
    _crowd->KeepBehind(others);
    return {front.x, _crowd->Setback()};
}

float UnitAnimationControl::wantedHeading() const {
    constexpr float maxTurn = 35;  // a larger turn would look as if the unit faced away from the enemy's side
    const float ahead = _unit->IsAttacker() ? 180 : 0;
    if (_body->Clip() == "cheer") return 0;
    const Unit* enemy = _target && !_unit->IsRunning ? _target->AsUnit() : nullptr;
    const AttackTargetView* look = enemy ? _targets->Find(*enemy) : nullptr;
    if (!look) return ahead;
    const glm::vec3 way = look->Owner().Position() - Owner().Position();
    const float turn = std::remainder(glm::degrees(std::atan2(way.x, way.z)) - ahead, 360.f);
    return ahead + std::clamp(turn, -maxTurn, maxTurn);
}

bool UnitAnimationControl::isBusyWith(const std::string& clip) const {
    return _body->Clip() == clip && _body->ClipShare() < 1;
}

// A model can play only one clip at a time. An attack has priority over a hit. Walking ends both, but not before the
// blow has left.
void UnitAnimationControl::chooseClip() {
    if (_isWindingUp || (!_unit->IsRunning && (isBusyWith("attack") || isBusyWith("hit")))) return;
    const auto& result = _battle->Game.Result();
    const bool hasWon = result && result->Winner && result->Winner->Allegiance == _unit->Allegiance;
    const char* resting = hasWon && _unit->Health() > 0 ? "cheer" : "idle";
    const char* wanted = _unit->IsRunning ? _runningClip.c_str() : resting;
    if (_body->Clip() != wanted) _body->Play(wanted);
}

glm::vec3 UnitAnimationControl::atHeight(float share) const {
    return _body->Owner().ToWorld() * glm::vec4(0, _body->Shape().Looks[0].Extent.Max.y * share, 0, 1);
}

void UnitAnimationControl::playAttack(const IUnitAttackTarget& target) {
    _target = &target;
    _isWindingUp = true;
    _body->Play("attack");
}

void UnitAnimationControl::launch(const Blow& blow) {
    if (blow.Attacker != _unit) return;
    _isWindingUp = false;
    const engine::ModelClip* clip = _body->Shape().Looks[0].Clip("attack");
    const glm::vec3 muzzle = _body->Owner().ToWorld() * glm::vec4(clip ? clip->HitFrom : glm::vec3(0), 1);
    const EffectOrigin origin{muzzle, _heading};
    engine::Node& layer = *_scene->ActiveUnitsLayer;
    if (blow.Effect < int(_attackEffects.size())) {
        const AttackEffect& effect = _attackEffects[blow.Effect];
        effect._template.Create(layer, blow).Adjust(effect._transformation, origin);
    }
    if (blow.Effect > 0) return;
    for (const GenericEffect& effect : _attackAdditionalEffects) effect.Instantiate(layer, origin);
}

void UnitAnimationControl::playHealthLossEffect(float health) {
    if (std::exchange(_shownHealth, health) <= health) return;
    _flash = 1;
    if (!isBusyWith("attack") && !_unit->IsRunning) _body->Play("hit");
    _hitEffect.Instantiate(*_scene->ActiveUnitsLayer, {AimPoint({})});
}

void UnitAnimationControl::playDeathAnimation() {
    _targets->Views.erase(_unit);
    _body->Play("death");
    _deathEffect.Instantiate(*_scene->ActiveUnitsLayer, {Owner().Position()});
    const engine::ModelClip* clip = _body->Shape().Looks[0].Clip("death");
    Owner().DestroyAfter(clip ? clip->Seconds : 0);
}

void UnitSoundControl::Construct(const Unit& unit, ISoundService& sounds) {
    _unit = &unit;
    _sounds = &sounds;
    Keep(unit.AttackStarted.Subscribe([this](const IUnitAttackTarget&) { Start(playAttackSound()); }));
    Keep(unit.HealthChanged.Subscribe([this](float) {
        if (!_unit->IsKilled()) play(_onTakeDamageSound);
    }));
    Keep(unit.UnitDestroyed.Subscribe([this](const Unit&) { play(_onDeathSound); }));
}

engine::Routine UnitSoundControl::playAttackSound() {
    co_await engine::Seconds(std::max(_unit->Template->UnitData->AttackTime - _attackSoundLead, 0.f));
    if (!_unit->IsKilled()) play(_onAttackSound);
}

void UnitSoundControl::play(const engine::SoundName& sound) { _sounds->PlayInstancedSound(sound, {.Place = &Owner()}); }

void UnitHealthbar::Construct(const Unit& unit, UnitAnimationControl& look, const engine::Interface& interface) {
    _unit = &unit;
    _look = &look;
    _interface = &interface;
    Keep(unit.HealthChanged.Subscribe({this, &UnitHealthbar::show}));
}

void UnitHealthbar::OnCreated() {
    _barBase->SetWidth(WidthFor(_unit->MaxHealth()));
    _healthFillImage->Tint = _unit->IsAttacker() ? _attackerHealthColor : _defenderHealthColor;
    _levelBackgroundImage->Tint = _unit->IsAttacker() ? _attackerLevelColor : _defenderLevelColor;
    _levelText->SetText(std::to_string(_unit->Values.Level + 1));
}

void UnitHealthbar::OnLateFrame(float seconds) {
    if (!_look || _unit->IsKilled()) {
        Owner().Destroy();
        return;
    }
    const auto seen = _interface->World ? _interface->World->ToScreen(_look->Top()) : std::nullopt;
    if (!seen) return;
    _head = *seen;
    _raise = glm::mix(_raise, wantedRaise(), approach(seconds, 12));
    Owner().MoveTo({_head.x, _head.y + _raise, 0});
}

// Returns how far this bar must move up so that it does not cover the bars of units further down on the screen.
float UnitHealthbar::wantedRaise() const {
    constexpr float height = 26;
    constexpr float levelWidth = 20;
    const float scale = glm::length(glm::vec3(Owner().ToWorld()[1]));
    std::vector<glm::vec2> taken;
    for (const auto& node : Owner().Parent()->Children()) {
        const UnitHealthbar* other = node->IsDestroyed() ? nullptr : node->Get<UnitHealthbar>();
        if (!other || !other->_barBase->Owner().IsSwitchedOn() || other->_head.y >= _head.y) continue;
        const float width = (_barBase->Size().x + other->_barBase->Size().x) / 2 + levelWidth;
        if (std::abs(other->_head.x - _head.x) >= width * scale) continue;
        const float above = other->_head.y + other->_raise - _head.y;
        taken.emplace_back(above - height * scale, above + height * scale);
    }
    return FindFreePlace(std::move(taken));
}

void UnitHealthbar::show(float health) {
    if (_unit->IsKilled()) return;
    _barBase->Owner().SetActive(true);
    _healthFillImage->Fill = std::clamp(health / _unit->MaxHealth(), 0.f, 1.f);
    _loss->SetValue(_healthFillImage->Fill);
    OnDamage();
}

void UnitViewSpawner::Construct(Battle& battle, const SceneInformation& scene, const UIInformation& ui) {
    _scene = &scene;
    _ui = &ui;
    Keep(battle.State.OnUnitSpawned.Subscribe({this, &UnitViewSpawner::show}));
}

void UnitViewSpawner::show(const Unit& unit) {
    engine::Node& node = unit.Template->UnitData->Prefab.Create(*_scene->ActiveUnitsLayer, unit);
    UnitAnimationControl* look = node.Get<UnitAnimationControl>();
    if (!look) throw std::logic_error("the look of " + unit.Id() + " has no UnitAnimationControl");
    if (!unit.IsAttacker()) node.Name = "Enemy" + node.Name;
    _healthbar.Create(*_ui->HealthbarLayer, unit, *look);
}

}
