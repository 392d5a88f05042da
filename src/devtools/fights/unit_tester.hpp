#pragma once
// Shows the motions of one unit against a dummy.
#include "clash/field/effects.hpp"
#include "clash/scene/scene_information.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/ui/drop_down.hpp"

namespace SFL::DebugOnly {

// Opens a battle that never begins, for the unit to stand in.
class UnitTestInstaller : public engine::Installer {
    void Install(engine::Container& context) override;

    Clashes::SceneInformation _sceneInformation;
    DESCRIBE(UnitTestInstaller, (_sceneInformation))
};

// Takes every blow, and only shows it.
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
    engine::Ref<engine::BoxCollider> _collider;  // one is made if it is missing
    const Clashes::SceneInformation* _scene = nullptr;
    DESCRIBE(UnitTestDummy, (_onHit))
};

// Shows the unit that is chosen in its list. A unit that has died comes back.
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
    float _attackerDistance = 1;  // metres

    Clashes::Battle* _battle = nullptr;
    const Clashes::SceneInformation* _scene = nullptr;
    const Clashes::UnitSettings* _units = nullptr;
    const ConfigService* _config = nullptr;
    UnitTestDummy* _target = nullptr;
    engine::Ref<engine::Node> _currentUnitModel;
    Clashes::Unit* _unit = nullptr;  // none while it is dead
    DESCRIBE(UnitAnimationTester, (_dummyPrefab, _models, _timeUntilRespawnWhenDying, _allegiance, _attackerDistance,
                                   ShowUnit, SetDefending, Idle, Run, Attack, LooseHealth, Die))
};

// Moves a camera without perspective: a drag beside the buttons pans, the wheel zooms, the right button leads back.
class UnitTestCameraMovement : public engine::Component {
public:
    void Construct(const engine::Input& input, const engine::Interface& interface, const engine::Screen& screen);

private:
    void OnStart() override;
    void OnFrame(float) override;

    engine::Ref<engine::Camera> _camera;
    const engine::Input* _input = nullptr;
    const engine::Interface* _interface = nullptr;
    const engine::Screen* _screen = nullptr;
    engine::Placement _home;
    float _homeHeight = 0;
    std::optional<glm::vec2> _lastFramesMousePos;  // during a drag
    DESCRIBE(UnitTestCameraMovement, (_camera))
};

}
