#pragma once
#include "engine/motion/curve.hpp"
#include "engine/motion/tween.hpp"
#include "foundation/observable.hpp"

namespace engine {
class Camera;
class OrientationStateChecker;
}

// Places the camera above and behind what it looks at, by one number: 0 is the nearest, 1 the farthest. A gesture can
// push that a little beyond, against growing resistance, and it springs back afterwards.
class CameraZoomHandler : public engine::Object {
public:
    struct Settings {
        engine::Curve ZoomCurveY{{0, 0}, {1, 1}}, ZoomCurveZ{{0, 0}, {1, 1}};
        glm::vec3 ZoomDistancesPortait{0, 800, 400};    // up and back
        glm::vec3 ZoomDistancesLandscape{0, 800, 400};  // its length is also the step from the nearest to the farthest
        glm::vec2 LookAtPositionOffset{100, 50};        // back and up at zoom 0
        float NormalizedHardBorderBottomOffset = 0.05f, NormalizedHardBorderTopOffset = 0.1f;
        float InitialTweenSpeedInSeconds = 1;
        engine::Ease DefaultTweenMode = engine::Ease::SineOut;
        float InitialZoom = 0.4f;
        bool LookAtTarget = true;  // otherwise the camera keeps the direction that it has at the start
        DESCRIBE(Settings, (ZoomCurveY, ZoomCurveZ, ZoomDistancesPortait, ZoomDistancesLandscape, LookAtPositionOffset,
                            NormalizedHardBorderBottomOffset, NormalizedHardBorderTopOffset, InitialTweenSpeedInSeconds,
                            DefaultTweenMode, InitialZoom, LookAtTarget))
    };
    CameraZoomHandler(const Settings& settings, engine::Camera& camera, engine::OrientationStateChecker& orientation,
                      engine::Tweens& tweens);

    const Observable<float>& TargetZoom() const { return _targetZoom; }
    const Observable<float>& CurrentZoom() const { return _currentZoom; }

    void ZoomBy(float step);
    void ZoomTo(float zoom) { ZoomTo(zoom, _settings.InitialTweenSpeedInSeconds, _settings.DefaultTweenMode); }
    void ZoomTo(float zoom, float seconds, engine::Ease ease);
    void SetSnapToSoftBorder(bool snaps);
    // Without it a new target is noted, but the camera stays until there is another one or the screen turns.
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
    const engine::OrientationStateChecker& _orientationStateChecker;
    Observable<float> _targetZoom, _currentZoom;
    bool _snapToSoftBorder = true;
    engine::Tween _currentTween;
    engine::Subscription _turning;
};
