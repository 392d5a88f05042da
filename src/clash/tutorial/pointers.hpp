#pragma once
// The pointing hands of the lessons about fights, and the positions at which they point.
#include "battle/bridge/fight_observer.hpp"
#include "engine/core/input.hpp"
#include "engine/motion/animator.hpp"
#include "engine/motion/tween.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "toolkit/layout/overlays.hpp"

// A hand that repeatedly shows how to drag from one screen position to another.
class TutorialDragFingerController : public engine::Component {
public:
    void Construct(ScreenPositionsRepository& positions, engine::Tweens& tweens, engine::Screen& screen);

    std::string StartPosition;  // empty: the default position; the same holds for EndPosition
    std::string EndPosition;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    engine::Routine setUp();
    bool tryCycle();
    void repeat();
    glm::vec3 pointOf(const std::string& key) const;

    const ScreenPositionsRepository* _positions = nullptr;
    engine::Tweens* _tweens = nullptr;
    engine::Ref<engine::Animator> _handAnimator;
    std::string _animatorParameterName = "Down";
    engine::Ref<engine::Node> _targetTransform;
    std::optional<engine::Ref<engine::Node>> _bend;  // the drag leads past this node
    ScreenPositionKey _defaultStartPosition = ScreenPositionKey::CardHandSlot1;
    ScreenPositionKey _defaultEndPosition = ScreenPositionKey::FightLane2;
    float _totalDuration = 2;
    float _toTweenStartTimePercentage = 0.1f;
    float _toTweenDurationPercentage = 0.6f;
    float _fromTweenStartTimePercentage = 0.8f;
    float _fromTweenDurationPercentage = 0.15f;
    engine::Ease _toTweenEase = engine::Ease::SineInOut;
    engine::Ease _fromTweenEase = engine::Ease::Linear;
    glm::vec3 _startPosOffset{0};
    glm::vec3 _endPosOffset{0};
    engine::RoutineHandle _settingUp;
    engine::Tween _currentTween;
    DESCRIBE(TutorialDragFingerController,
             (_handAnimator, _animatorParameterName, _targetTransform, _bend, _defaultStartPosition,
              _defaultEndPosition, _totalDuration, _toTweenStartTimePercentage, _toTweenDurationPercentage,
              _fromTweenStartTimePercentage, _fromTweenDurationPercentage, _toTweenEase, _fromTweenEase,
              _startPosOffset, _endPosOffset))
};

// Sets both positions of a TutorialDragFingerController, if their keys end with the id of a unit or a slot.
class TutorialDragFingerPositionsSetter : public engine::Component {
    void OnCreated() override;

    engine::Ref<TutorialDragFingerController> _fingerController;
    ScreenPositionKey _fromScreenPositionKey{};
    ScreenPositionKey _toScreenPositionKey{};
    std::string _fromAddition;
    std::string _toAddition;
    DESCRIBE(TutorialDragFingerPositionsSetter,
             (_fingerController, _fromScreenPositionKey, _toScreenPositionKey, _fromAddition, _toAddition))
};

// Places dots at equal distances on the way of such a drag.
class TrailOfDots : public engine::Component {
    void OnLateFrame(float) override;

    engine::Ref<engine::Node> _from, _to;
    std::optional<engine::Ref<engine::Node>> _bend;
    std::vector<engine::Ref<engine::Node>> _dots;
    DESCRIBE(TrailOfDots, (_from, _to, _bend, _dots))
};

// Fades out its node while the player presses the screen, so that it does not hide anything. A finger that has long
// been still does not count.
class FadeWhilePressed : public engine::Component {
public:
    void Construct(const engine::Input& input, const engine::Screen& screen) {
        _input = &input;
        _screen = &screen;
    }

private:
    struct Stay {
        glm::vec2 Place{0};
        float Seconds = 0;
    };

    void OnFrame(float seconds) override;
    bool isAnyFingerPlaying(float seconds);

    const engine::Input* _input = nullptr;
    const engine::Screen* _screen = nullptr;
    std::map<int, Stay> _stays;  // of the fingers, by their numbers
    DESCRIBE(FadeWhilePressed, ())
};

// Shows the picture and the cost of the card in a slot of the player's hand.
class HandCardPicture : public engine::Component {
public:
    void Construct(SFL::Communication::GlobalFightObserver& fight) { _fight = &fight; }

private:
    void OnEnabled() override { _changes = _fight->CardHand.Watch({this, &HandCardPicture::show}); }
    void OnDisabled() override { _changes.End(); }
    void show();

    SFL::Communication::GlobalFightObserver* _fight = nullptr;
    int _slot = 0;
    engine::Ref<engine::Image> _unit;
    engine::Ref<engine::Label> _cost;
    engine::Subscription _changes;
    DESCRIBE(HandCardPicture, (_slot, _unit, _cost))
};

// Publishes its screen position under a name that is set in the design data.
class NamedScreenPositionSetter : public ScreenPositionSetter {
public:
    std::string Key() const override { return _position; }

private:
    std::string _position;
    DESCRIBE(NamedScreenPositionSetter, (_position), ScreenPositionSetter)
};

// Stays at a screen position whose name is set in the design data.
class OverlayUIToNamedPosition : public Overlay {
    std::optional<glm::vec2> screenPosition() const override { return positionOf(_position); }

    std::string _position;
    DESCRIBE(OverlayUIToNamedPosition, (_position), Overlay)
};

// Publishes the screen position of an object in the world, either once or in every frame.
class TransformScreenPositionSetter : public engine::Component {
public:
    void Construct(ScreenPositionsRepository& positions) { _positions = &positions; }

private:
    void OnStart() override { _positions->AddPosition(KeyOf(_key), Owner()); }
    void OnFrame(float) override {
        if (_update) _positions->AddPosition(KeyOf(_key), Owner());
    }

    ScreenPositionsRepository* _positions = nullptr;
    ScreenPositionKey _key{};
    bool _update = false;
    DESCRIBE(TransformScreenPositionSetter, (_key, _update))
};
