#include "zoom.hpp"

#include <glm/geometric.hpp>

#include "engine/core/assign.hpp"
#include "engine/core/world.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/ui/orientation.hpp"

// Before its first and after its last key, the curve continues as a straight line.
static float continuousCurveValue(const engine::Curve& curve, float at) {
    constexpr float Step = 0.01f;
    const float inside = std::clamp(at, curve.Keys.front().At, curve.Keys.back().At);
    const float towardsInside = at < inside ? Step : -Step;
    return curve(inside) + (curve(inside + towardsInside) - curve(inside)) * (at - inside) / towardsInside;
}

CameraZoomHandler::CameraZoomHandler(const Settings& settings, engine::Camera& camera,
                                     engine::OrientationStateChecker& orientation, engine::Tweens& tweens,
                                     engine::World& world)
    : _settings(settings),
      _camera(&camera),
      _tweens(tweens),
      _world(world),
      _orientationStateChecker(orientation),
      _targetZoom(settings.InitialZoom),
      _turning(orientation.OnDeviceOrientationChange.Subscribe({this, &CameraZoomHandler::onTurned})) {
    apply(_targetZoom);
    lookAtTarget();
}

glm::vec3 CameraZoomHandler::CalcualteCameraLocalPosition(float zoom) const {
    const bool lies = _orientationStateChecker.CurrentOrientation() == engine::Orientation::Landscape;
    const glm::vec3 distances = lies ? _settings.ZoomDistancesLandscape : _settings.ZoomDistancesPortait;
    return {0, _settings.LookAtPositionOffset.y + distances.y * continuousCurveValue(_settings.ZoomCurveY, zoom),
            _settings.LookAtPositionOffset.x + distances.z * continuousCurveValue(_settings.ZoomCurveZ, zoom)};
}

void CameraZoomHandler::ZoomBy(float step, float seconds) {
    const float delta = step / glm::length(_settings.ZoomDistancesLandscape), wanted = _targetZoom + delta;
    const float overshoot = delta < 0 ? -wanted : wanted - 1;
    const float border =
        delta < 0 ? _settings.NormalizedHardBorderBottomOffset : _settings.NormalizedHardBorderTopOffset;
    const float share = overshoot <= 0 ? 1 : std::max(1 - overshoot / border, 0.f);
    ZoomTo(_targetZoom + share * delta, seconds, _settings.DefaultTweenMode);
}

void CameraZoomHandler::ZoomTo(float zoom, float seconds, engine::Ease ease) {
    if (_targetZoom == zoom) return;
    _targetZoom = zoom;
    if (ZoomEnabled) approachTarget(seconds, ease);
}

// A gesture may set a new target in every frame. A tween first moves in the frame after its start, so each one makes up
// for the time that has passed since the camera moved last. Else none would ever move. One turn of the wheel may set
// several targets in a frame.
void CameraZoomHandler::approachTarget(float seconds, engine::Ease ease) {
    if (!_currentTween.IsRunning()) _movedAt = _world.Clock().Now;  // a rest is not made up for
    const double pause = _world.Clock().Now - _movedAt;
    _currentTween.Kill();
    if (seconds <= 0) return apply(_targetZoom);
    _currentTween =
        engine::ChangeTo(*this, &CameraZoomHandler::currentZoom, &CameraZoomHandler::apply, *_targetZoom, seconds);
    _tweens.Start(_currentTween.By(ease).Then({this, &CameraZoomHandler::snap}));
    if (pause > 0) _currentTween.Seek(float(pause) / seconds);
}

void CameraZoomHandler::onTurned() {
    if (!ZoomEnabled) return;
    apply(_currentZoom);
    approachTarget(_settings.InitialTweenSpeedInSeconds, _settings.DefaultTweenMode);
}

void CameraZoomHandler::SetSnapToSoftBorder(bool snaps) {
    if (engine::Assign(_snapToSoftBorder, snaps)) snap();
}

void CameraZoomHandler::snap() {
    if (_snapToSoftBorder) ZoomTo(std::clamp(*_targetZoom, 0.f, 1.f));
}

void CameraZoomHandler::apply(float zoom) {
    if (!_camera) return;
    engine::Placement place = _camera->Owner().Local();
    place.Position = CalcualteCameraLocalPosition(zoom);
    _camera->Owner().Place(place);
    if (_settings.LookAtTarget) lookAtTarget();
    _currentZoom = zoom;
    _movedAt = _world.Clock().Now;
}

// The camera is a child of its target, so moving the target does not change the direction.
void CameraZoomHandler::lookAtTarget() { _camera->LookAt(_camera->Owner().Parent()->Position()); }
