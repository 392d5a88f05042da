#pragma once
// Shows the animations of one unit, which fights against a dummy.
#include "clash/field/effects.hpp"
#include "clash/scene/scene_information.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/ui/drop_down.hpp"
#include "toolkit/pointer_tools.hpp"

namespace SFL::DebugOnly {

// Binds a battle that is never started, because a unit cannot exist without one.
class UnitTestInstaller : public engine::Installer {
    void Install(engine::Container& context) override;

    Clashes::SceneInformation _sceneInformation;
    InputHandler::Settings _inputSettings;
    DESCRIBE(UnitTestInstaller, (_sceneInformation, _inputSettings))
};

// The target of the unit. It shows hits, but is never destroyed.
class UnitTestDummy : public Clashes::AttackTargetView, public Clashes::IUnitAttackTarget {
public:
    void Construct(Clashes::AttackTargetViews& targets, const Clashes::SceneInformation& scene);

    float Health() const override { return 1; }
    float MaxHealth() const override { return 1; }
    int GetCurrentFieldPosition() const override { return 0; }
    bool CanBeAttackedBy(const Clashes::AttackTypes&) const override { return true; }
    void DepleteHealth(float damage, Clashes::Unit* attacker) override;
    float DamageOf(const Clashes::Unit&, int) const override { return 0; }
    glm::vec3 AimPoint(const glm::vec3& from) const override;

private:
    void OnCreated() override;

    Clashes::GenericEffect _onHit;
    engine::Ref<engine::BoxCollider> _collider;  // created if its node has none
    const Clashes::SceneInformation* _scene = nullptr;
    DESCRIBE(UnitTestDummy, (_onHit))
};

// Shows the unit that is chosen in a list. When the unit has died, it appears again after a while.
class UnitAnimationTester : public engine::Component {
public:
    void Construct(Clashes::Battle& battle, const Clashes::SceneInformation& scene, const Clashes::UnitSettings& units,
                   const ConfigService& config);

    void ShowUnit(int index);
    void SetDefending(bool isDefender);

    void Idle();
    void Run();
    void Attack();
    void LooseHealth();
    void Die();

private:
    void OnStart() override;
    void respawn();
    engine::Routine reanimate();

    engine::Template<UnitTestDummy> _dummyPrefab;
    engine::Ref<engine::DropDown> _models;
    float _timeUntilRespawnWhenDying = 1;
    Clashes::UnitAllegiance _allegiance = Clashes::UnitAllegiance::ATTACKER;
    float _attackerDistance = 1;  // in metres

    Clashes::Battle* _battle = nullptr;
    const Clashes::SceneInformation* _scene = nullptr;
    const Clashes::UnitSettings* _units = nullptr;
    const ConfigService* _config = nullptr;
    UnitTestDummy* _target = nullptr;
    engine::Ref<engine::Node> _currentUnitModel;
    Clashes::Unit* _unit = nullptr;  // null while it is dead
    DESCRIBE(UnitAnimationTester, (_dummyPrefab, _models, _timeUntilRespawnWhenDying, _allegiance, _attackerDistance,
                                   ShowUnit, SetDefending, Idle, Run, Attack, LooseHealth, Die))
};

// Moves a camera without perspective. A drag outside of the buttons moves it, the mouse wheel zooms, and the right
// button resets it.
class UnitTestCameraMovement : public engine::Component {
public:
    void Construct(const engine::Input& input, const engine::Screen& screen);

private:
    void OnStart() override;
    void OnFrame(float) override;

    engine::Ref<engine::Camera> _camera;
    engine::Ref<PointerOverUIChecker> _buttons;
    const engine::Input* _input = nullptr;
    const engine::Screen* _screen = nullptr;
    engine::Placement _home;
    float _homeHeight = 0;
    std::optional<glm::vec2> _lastFramesMousePos;  // empty unless the player is dragging
    DESCRIBE(UnitTestCameraMovement, (_camera, _buttons))
};

}
