#include "unit_tester.hpp"

#include "clash/scene/flow.hpp"
#include "engine/core/application.hpp"
#include "engine/core/input.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/ui/interface.hpp"
#include "foundation/bind_all.hpp"
#include "toolkit/layout/screen_positions.hpp"

namespace SFL::DebugOnly {

void UnitTestInstaller::Install(engine::Container& context) {
    using namespace Clashes;
    using namespace Communication;
    BindAll<GlobalFightParameters, GlobalFightObserver, RiggedAISettings, PauseFightSignal>(context);
    const PlayerData nobody{.MaxHealth = 1};
    context.Instance(BattleSetup{.Config = context.Get<ConfigService>(),
                                 .Parameters = context.Get<GlobalFightParameters>(),
                                 .RiggedAI = context.Get<RiggedAISettings>(),
                                 .Observer = context.Get<GlobalFightObserver>(),
                                 .PauseSignal = context.Get<PauseFightSignal>(),
                                 .Attacker = nobody,
                                 .Defender = nobody});
    context.Instance(_sceneInformation);
    context.Single<BattleRunner>();
    context.Instance(context.Get<BattleRunner>().Battle);
    context.Single<AttackTargetViews>();
    context.Instance(_inputSettings);
    context.Single<InputHandler>();
}

void UnitTestDummy::Construct(Clashes::AttackTargetViews& targets, const Clashes::SceneInformation& scene) {
    targets.Views[this] = this;
    _scene = &scene;
}

void UnitTestDummy::OnCreated() {
    _collider = Owner().Get<engine::BoxCollider>();
    if (!_collider) _collider = &Owner().Add<engine::BoxCollider>();
}

void UnitTestDummy::DepleteHealth(float, Clashes::Unit*) {
    _onHit.Instantiate(*_scene->ActiveUnitsLayer, {AimPoint({})});
}

glm::vec3 UnitTestDummy::AimPoint(const glm::vec3&) const {
    return Owner().ToWorld() * glm::vec4(_collider->Centre, 1);
}

void UnitAnimationTester::Construct(Clashes::Battle& battle, const Clashes::SceneInformation& scene,
                                    const Clashes::UnitSettings& units, const ConfigService& config) {
    _battle = &battle;
    _scene = &scene;
    _units = &units;
    _config = &config;
}

void UnitAnimationTester::OnStart() {
    _target = &_dummyPrefab.Create(Owner());
    std::vector<std::string> ids;
    for (const Clashes::UnitData& unit : _units->Units) ids.push_back(unit.Id);
    _models->SetOptions(ids);
    respawn();
}

void UnitAnimationTester::ShowUnit(int) {
    if (_unit) respawn();
}

void UnitAnimationTester::SetDefending(bool isDefender) {
    _allegiance = isDefender ? Clashes::UnitAllegiance::DEFENDER : Clashes::UnitAllegiance::ATTACKER;
    if (_unit) respawn();
}

void UnitAnimationTester::respawn() {
    if (_currentUnitModel) _currentUnitModel->Destroy();
    if (_unit) _unit->Kill();
    const Clashes::UnitData& kind = _units->Units.at(_models->Index());
    constexpr int middleLane = 1;  // the camera looks at this lane
    _unit = &_battle->State.Lanes.at(middleLane).SpawnUnit(Clashes::CreateCard(kind, 0, *_config), _allegiance);
    _unit->Position = {0, 0};
    _currentUnitModel = &kind.Prefab.Create(*_scene->ActiveUnitsLayer, *_unit);
    const float ahead = _unit->IsAttacker() ? -1 : 1;
    _target->Owner().MoveTo({0, 0, ahead * _attackerDistance});
}

void UnitAnimationTester::Idle() {
    if (_unit) _unit->IsRunning = false;
}

void UnitAnimationTester::Run() {
    if (_unit) _unit->IsRunning = true;
}

void UnitAnimationTester::Attack() {
    if (_unit) _battle->State.Blows.StartAttack(*_unit, *_target);
}

void UnitAnimationTester::LooseHealth() {
    if (_unit) _unit->DepleteHealth(1, nullptr);
}

void UnitAnimationTester::Die() {
    if (!_unit) return;
    std::exchange(_unit, nullptr)->Kill();
    Start(reanimate());
}

engine::Routine UnitAnimationTester::reanimate() {
    co_await engine::Seconds(_timeUntilRespawnWhenDying);
    respawn();
}

void UnitTestCameraMovement::Construct(const engine::Input& input, const engine::Screen& screen) {
    _input = &input;
    _screen = &screen;
}

void UnitTestCameraMovement::OnStart() {
    _home = _camera->Owner().Local();
    _homeHeight = _camera->Height;
}

void UnitTestCameraMovement::OnFrame(float) {
    using engine::MouseButton;
    const glm::vec2 mouse = _input->Mouse();
    if (_input->WasPressed(MouseButton::Right)) {
        _camera->Owner().Place(_home);
        _camera->Height = _homeHeight;
    }
    if (_input->WasPressed(MouseButton::Left) && !_buttons->IsPointerOverUI()) _lastFramesMousePos = mouse;
    if (!_input->IsHeld(MouseButton::Left)) _lastFramesMousePos.reset();
    if (_lastFramesMousePos) {
        const glm::vec2 way = (mouse - *_lastFramesMousePos) * _camera->Height / float(_screen->Size.y);
        const glm::vec4 step = _camera->Owner().ToWorld() * glm::vec4(-way, 0, 0);
        _camera->Owner().MoveTo(_camera->Owner().Position() + glm::vec3(step));
        _lastFramesMousePos = mouse;
    }
    _camera->Height = std::max(_camera->Height - _input->Wheel(), 1.f);
}

}
