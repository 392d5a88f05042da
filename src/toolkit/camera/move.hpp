#pragma once
#include <array>

#include "engine/motion/tween.hpp"
#include "foundation/observable.hpp"

class CameraMoveHandler;

// The rectangle on the ground within which the camera's target stays.
class CameraRectangularMoveArea : public engine::Component {
public:
    void Construct(CameraMoveHandler& move);

    glm::vec3 Center{0};
    glm::vec3 DirectionVector{0, 0, 1};
    glm::vec2 Size{300};  // x: across DirectionVector, y: along it

    bool DoesAreaContainPosition(const glm::vec3& position) const;
    float DistanceToBorder(const glm::vec3& position) const;
    glm::vec3 NextBorderPosition(const glm::vec3& position) const;
    // In spite of its name, this returns a direction along the border.
    glm::vec3 GetInnerNormalOfNextBorderPosition(const glm::vec3& position) const;
    std::array<glm::vec3, 4> Corners(float margin) const;

private:
    glm::vec3 forward() const;
    glm::vec3 right() const;
    glm::vec2 onAxes(const glm::vec3& position) const;
    glm::vec2 beyondEdges(const glm::vec3& position) const { return glm::abs(onAxes(position)) - Size / 2.f; }

    DESCRIBE(CameraRectangularMoveArea, (Center, DirectionVector, Size))
};

// The node that the camera looks at. It is also the camera's parent.
struct LookAtTarget {
    engine::Ref<engine::Node> Node;
};

// Moves the LookAtTarget over the ground. A drag can pull it a little out of its area, against growing resistance;
// afterwards it returns to the border.
class CameraMoveHandler : public engine::Object, public engine::Hooks {
public:
    struct Settings {
        bool MayMoveVerticle = true;  // false: only along z
        float TweenSpeed = 0.25f;     // seconds
        float HardBorderOffset = 50;
        engine::Ease DefaultTweenMode = engine::Ease::SineOut;
        bool EnableBounceFromBorder = false;
        float BorderHitSpeedReduction = 0.5f;
        DESCRIBE(Settings, (MayMoveVerticle, TweenSpeed, HardBorderOffset, DefaultTweenMode, EnableBounceFromBorder,
                            BorderHitSpeedReduction))
    };
    CameraMoveHandler(const Settings& settings, const LookAtTarget& target, engine::Tweens& tweens);

    const Observable<glm::vec3>& TargetPosition() const { return _targetPosition; }
    const CameraRectangularMoveArea* MoveArea() const { return _moveArea.Get(); }
    float HardBorderOffset() const { return _settings.HardBorderOffset; }

    // Without an area, MoveBy does nothing.
    void SetMoveArea(const CameraRectangularMoveArea& area) { _moveArea = &area; }
    void MoveBy(glm::vec3 step);
    void MoveAtOnceBy(const glm::vec3& step);
    // Moves to the position. Until it arrives there, or the next drag begins, MoveBy does nothing.
    void MoveTo(const glm::vec3& position) { MoveTo(position, _settings.TweenSpeed, _settings.DefaultTweenMode); }
    void MoveTo(const glm::vec3& position, float seconds, engine::Ease ease);
    void SetDragging(bool isDragging, bool mayEndMoveTo = true);
    void Stop();  // ends the way to the target where the camera is now

private:
    void LateTick(float seconds) override;
    void setTarget(const glm::vec3& position, float seconds, engine::Ease ease);
    void arrive() { _movingToTarget = false; }

    const Settings& _settings;
    engine::Ref<engine::Node> _lookAtTarget;
    engine::Tweens& _tweens;
    engine::Ref<const CameraRectangularMoveArea> _moveArea;
    Observable<glm::vec3> _targetPosition;
    glm::vec3 _intendedTargetPos;  // where the target will be after the steps of this frame
    engine::Tween _currentTween;
    bool _movingToTarget = false;
    bool _snapToSoftBorder = false;  // after the end of a drag, the target returns into its area
    bool _targetWithinBorder = true;
    std::vector<glm::vec3> _reflectionNormals;  // normals of the borders that the camera has hit since the last drag
};
