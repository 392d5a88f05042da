#pragma once
// Shows the player's mana as a row of gears, and the mana of both sides as text.
#include "clash/scene/player_views.hpp"
#include "engine/motion/animator.hpp"

namespace engine {
class Interface;
}

namespace SFL::Clashes {

struct UIInformation;

// Shows the state of one mana crystal with its animator.
class ManaGearView : public engine::Component {
public:
    virtual void BindTo(ManaGearModel& model);

protected:
    virtual void adjustToState(ManaGearModel::ManaCrystalState state);

    engine::Ref<engine::Animator> _animator;
    const ManaGearModel* _model = nullptr;
    std::vector<engine::Subscription> _changes;

private:
    DESCRIBE(ManaGearView, (_animator))
};

// A gear that pulsates while its crystal is refilled. Its animator gets the progress as "FillAmount".
class RotatingManaGearView : public ManaGearView {
public:
    void BindTo(ManaGearModel& model) override;

private:
    void adjustToState(ManaGearModel::ManaCrystalState state) override;
    DESCRIBE(RotatingManaGearView, (), ManaGearView)
};

// A gear whose pictures fill up while its crystal is unlocked or refilled. An effect rotates during the refill.
class RotationRegenerationManaGearView : public ManaGearView {
public:
    void BindTo(ManaGearModel& model) override;

private:
    void showProgress();

    engine::Ref<engine::Node> _regenerationEffect;
    engine::Ref<engine::Image> _fullGearImage, _unlockedGearImage;
    glm::vec3 _effectMinRotation{0, 0, 90}, _effectMaxRotation{0, 0, -90};
    float _gearMinFillState = 0;
    float _gearMaxFillState = 0.5f;
    DESCRIBE(RotationRegenerationManaGearView,
             (_regenerationEffect, _fullGearImage, _unlockedGearImage, _effectMinRotation, _effectMaxRotation,
              _gearMinFillState, _gearMaxFillState),
             ManaGearView)
};

// Rotates a gear while its crystal is filled. It starts in time with the neighbouring gear, and stops only at a rest
// position.
class ManaGearRotation : public engine::Component {
public:
    void Init(ManaGearModel& model, float degreesPerSecond);

    engine::Event<float> IsInPositionCallback;  // passes the degrees by which the gear is beyond the rest position

private:
    void OnFrame(float seconds) override;
    void adjustToState(ManaGearModel::ManaCrystalState state);
    void show();

    engine::Ref<engine::Node> _wheel;
    std::optional<engine::Ref<ManaGearRotation>> _myNeighbour;
    int _angle = 30;  // degrees between two rest positions
    bool _rotateAnticlockwise = false;

    float _rotationSpeed = 10;
    float _turned = 0;
    bool _isRotating = false;
    bool _isFilled = false;
    engine::Subscription _waiting;
    DESCRIBE(ManaGearRotation, (_wheel, _myNeighbour, _angle, _rotateAnticlockwise))
};

// Assigns one gear to each of the player's crystals. Further gears are hidden.
class AttackerManaView : public engine::Component {
public:
    void Construct(Battle& battle) { _pool = &battle.Attacker.ManaPool; }

private:
    void OnStart() override;

    std::vector<engine::Ref<ManaGearView>> _manaGears;
    float _manaGearRotationSpeed = 50;
    ManaPoolViewModel* _pool = nullptr;
    DESCRIBE(AttackerManaView, (_manaGears, _manaGearRotationSpeed))
};

// Shows the available and the unlocked mana of a side, such as "3/5".
class ManaInfoTextView : public SideView {
    void OnStart() override;
    void updateText();

    engine::Ref<engine::Label> _manaInfoText;
    DESCRIBE(ManaInfoTextView, (_manaInfoText), SideView)
};

// A small gear that flies from a lane to the height of the mana bar.
class ManaRegenerationMalusGear : public engine::Component {
public:
    void Init(float lerpTime, const engine::Node& uiReference);

    engine::Event<> OnTargetReached;

private:
    void OnFrame(float seconds) override;

    engine::Ref<engine::Animator> _animator;
    engine::Curve _speedCurve{{0, 0}, {1, 1}};
    float _lerpTime = 0.5f;
    float _timeSinceStart = 0;
    glm::vec3 _startPosition{0};
    float _distanceToTravel = 0;
    DESCRIBE(ManaRegenerationMalusGear, (_animator, _speedCurve))
};

// If a lane slows the refill of mana, gears fly from the lane to the mana bar, which flashes when they arrive.
class ManaRegenerationMalusView : public engine::Component {
public:
    void Construct(Battle& battle, const UIInformation& ui, const engine::Interface& interface);

private:
    engine::Routine spawnGears(int laneIndex);
    void flash() { _manaBarAnimator->Trigger("FlashRed"); }

    std::vector<engine::Ref<engine::Node>> _malusIndicators;
    engine::Ref<engine::Animator> _manaBarAnimator;
    engine::Template<ManaRegenerationMalusGear> _gear;
    std::vector<engine::Ref<engine::Node>> _gearStartTrasnforms;  // positions in the world, one for each lane
    engine::Ref<engine::Node> _uiReference;
    float _timeToSpawnNextGear = 0.1f;
    float _travelTime = 0.2f;

    const ManaRegenerationMalusManager* _manager = nullptr;
    const UIInformation* _ui = nullptr;
    const engine::Interface* _interface = nullptr;
    DESCRIBE(ManaRegenerationMalusView, (_malusIndicators, _manaBarAnimator, _gear, _gearStartTrasnforms, _uiReference,
                                         _timeToSpawnNextGear, _travelTime))
};

}
