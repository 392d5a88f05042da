#pragma once
#include "engine/motion/curve.hpp"
#include "engine/motion/tween.hpp"
#include "foundation/observable.hpp"

namespace engine {
class Camera;
class OrientationStateChecker;
}

// Places the camera above and behind the point that it looks at. Zoom 0 is the nearest position, 1 the farthest. A
// gesture can go a little beyond both, against growing resistance; afterwards the camera returns.
class CameraZoomHandler : public engine::Object {
public:
    struct Settings {
        engine::Curve ZoomCurveY{{0, 0}, {1, 1}}, ZoomCurveZ{{0, 0}, {1, 1}};
        glm::vec3 ZoomDistancesPortait{0, 800, 400};    // y: up, z: back
        glm::vec3 ZoomDistancesLandscape{0, 800, 400};  // ZoomBy divides its steps by the length of this vector
        glm::vec2 LookAtPositionOffset{100, 50};        // x: back, y: up, at zoom 0
        float NormalizedHardBorderBottomOffset = 0.05f, NormalizedHardBorderTopOffset = 0.1f;
        float InitialTweenSpeedInSeconds = 1;
        engine::Ease DefaultTweenMode = engine::Ease::SineOut;
        float InitialZoom = 0.4f;
        bool LookAtTarget = true;  // false: the camera keeps its first direction
        DESCRIBE(Settings, (ZoomCurveY, ZoomCurveZ, ZoomDistancesPortait, ZoomDistancesLandscape, LookAtPositionOffset,
                            NormalizedHardBorderBottomOffset, NormalizedHardBorderTopOffset, InitialTweenSpeedInSeconds,
                            DefaultTweenMode, InitialZoom, LookAtTarget))
    };
    CameraZoomHandler(const Settings& settings, engine::Camera& camera, engine::OrientationStateChecker& orientation,
                      engine::Tweens& tweens, engine::World& world);

    const Observable<float>& TargetZoom() const { return _targetZoom; }
    const Observable<float>& CurrentZoom() const { return _currentZoom; }

    void ZoomBy(float step) { ZoomBy(step, _settings.InitialTweenSpeedInSeconds); }
    void ZoomBy(float step, float seconds);
    void ZoomTo(float zoom) { ZoomTo(zoom, _settings.InitialTweenSpeedInSeconds, _settings.DefaultTweenMode); }
    void ZoomTo(float zoom, float seconds, engine::Ease ease);
    void Stop() { ZoomTo(_currentZoom, 0, _settings.DefaultTweenMode); }
    void SetSnapToSoftBorder(bool snaps);
    // While this is false, the camera does not move. A new target is stored, but only used after the next change of
    // target or of the screen's orientation.
    bool ZoomEnabled = true;

    glm::vec3 CalcualteCameraLocalPosition(float zoom) const;
    const Settings& GetSettings() const { return _settings; }

private:
    float currentZoom() const { return _currentZoom; }
    void approachTarget(float seconds, engine::Ease ease);
    void onTurned();
    void apply(float zoom);
    void lookAtTarget();
    void snap();

    const Settings& _settings;
    engine::Ref<engine::Camera> _camera;
    engine::Tweens& _tweens;
    engine::World& _world;
    const engine::OrientationStateChecker& _orientationStateChecker;
    Observable<float> _targetZoom, _currentZoom;
    bool _snapToSoftBorder = true;
    engine::Tween _currentTween;
    double _movedAt = 0;  // on the game's clock
    engine::Subscription _turning;
};
