/*
 * Gathers the steps of the camera and moves its target node to their sum, within a rectangle that
 * may be turned on the ground. MoveBy only changes _intendedTargetPos; LateTick then checks the
 * border and hands the result to setTarget, through which the node moves. MoveTo, Stop and
 * MoveAtOnceBy call setTarget themselves. The rectangle measures positions along its own two axes,
 * and registers itself with the handler.
 */
#include "move.hpp"

#include <glm/geometric.hpp>

void CameraRectangularMoveArea::Construct(CameraMoveHandler& move) { move.SetMoveArea(*this); }

glm::vec3 CameraRectangularMoveArea::forward() const {
    return glm::normalize(glm::vec3(DirectionVector.x, Center.y, DirectionVector.z));
}

glm::vec3 CameraRectangularMoveArea::right() const { return glm::normalize(glm::cross({0, 1, 0}, forward())); }

glm::vec2 CameraRectangularMoveArea::onAxes(const glm::vec3& position) const {
    const glm::vec3 fromCenter{position.x - Center.x, 0, position.z - Center.z};
    return {glm::dot(fromCenter, right()), glm::dot(fromCenter, forward())};
}

bool CameraRectangularMoveArea::DoesAreaContainPosition(const glm::vec3& position) const {
    const glm::vec2 beyond = beyondEdges(position);
    return beyond.x <= 0 && beyond.y <= 0;
}

float CameraRectangularMoveArea::DistanceToBorder(const glm::vec3& position) const {
    return glm::distance(position, NextBorderPosition(position));
}

glm::vec3 CameraRectangularMoveArea::NextBorderPosition(const glm::vec3& position) const {
    glm::vec2 beyond = beyondEdges(position);
    // With a Size of 300 by 300, a point at (160, 20) on the axes is 10 beyond in x and -130 in y.
    // The max leaves (10, 0), so the point goes back to x = 150. From (140, 20), inside, only the
    // -10 is kept, which leads out to x = 150.
    if (!DoesAreaContainPosition(position)) beyond = glm::max(beyond, 0.f);
    else beyond[beyond.x > beyond.y ? 1 : 0] = 0;  // inside the area, the border point lies on the nearest edge
    const glm::vec2 at = onAxes(position);
    const glm::vec3 fromBorder =
        right() * (at.x > 0 ? beyond.x : -beyond.x) + forward() * (at.y > 0 ? beyond.y : -beyond.y);
    return position - glm::vec3(fromBorder.x, 0, fromBorder.z);
}

glm::vec3 CameraRectangularMoveArea::GetInnerNormalOfNextBorderPosition(const glm::vec3& position) const {
    const glm::vec2 at = onAxes(position);
    if (std::abs(at.x) > std::abs(at.y)) return at.x < 0 ? forward() : -forward();
    return at.y < 0 ? right() : -right();
}

std::array<glm::vec3, 4> CameraRectangularMoveArea::Corners(float margin) const {
    const glm::vec3 aside = right() * (Size.x / 2 + margin), ahead = forward() * (Size.y / 2 + margin);
    return {Center - aside - ahead, Center + aside - ahead, Center + aside + ahead, Center - aside + ahead};
}

CameraMoveHandler::CameraMoveHandler(const Settings& settings, const LookAtTarget& target, engine::Tweens& tweens)
    : _settings(settings),
      _lookAtTarget(target.Node),
      _tweens(tweens),
      _targetPosition(target.Node->Position()),
      _intendedTargetPos(_targetPosition) {}

void CameraMoveHandler::MoveBy(glm::vec3 step) {
    if (!_moveArea || _movingToTarget) return;
    // Keeps the motion along the border and turns the motion across it around. At a border along
    // z, a step of (4, 0, 2) becomes (-4, 0, 2), then (-2, 0, 1) if BorderHitSpeedReduction is
    // 0.5.
    for (const glm::vec3& normal : _reflectionNormals)
        step = glm::reflect(-step, normal) * _settings.BorderHitSpeedReduction;
    if (!_settings.MayMoveVerticle) step.x = 0;
    // With a HardBorderOffset of 50, a step that would end 10 outside keeps 0.8 of its length, and
    // one that would end 50 or more outside keeps nothing.
    if (const glm::vec3 wanted = _intendedTargetPos + step; !_moveArea->DoesAreaContainPosition(wanted))
        step *= std::max(1 - _moveArea->DistanceToBorder(wanted) / _settings.HardBorderOffset, 0.f);
    _intendedTargetPos += step;
}

void CameraMoveHandler::MoveAtOnceBy(const glm::vec3& step) {
    MoveBy(step);
    setTarget(_intendedTargetPos, 0, _settings.DefaultTweenMode);
}

void CameraMoveHandler::MoveTo(const glm::vec3& position, float seconds, engine::Ease ease) {
    _movingToTarget = true;
    _intendedTargetPos = position;
    setTarget(position, seconds, ease);
}

void CameraMoveHandler::SetDragging(bool isDragging, bool mayEndMoveTo) {
    _snapToSoftBorder = !isDragging;
    // Borders hit by the last glide must not turn the steps of the next gesture.
    _reflectionNormals.clear();
    if (isDragging && mayEndMoveTo && _movingToTarget) Stop();
}

void CameraMoveHandler::Stop() {
    _movingToTarget = false;
    // While a tween runs, the node is still on its way to _targetPosition, so its own place counts
    // here.
    _intendedTargetPos = _lookAtTarget->Position();
    setTarget(_intendedTargetPos, 0, _settings.DefaultTweenMode);
}

void CameraMoveHandler::LateTick(float) {
    if (!_moveArea) return;
    // What bounces has to get out first. Any other glide ends at the border, or it would push the target out again and
    // again.
    const glm::vec3 checked = _settings.EnableBounceFromBorder ? *_targetPosition : _intendedTargetPos;
    const bool wasWithin = std::exchange(_targetWithinBorder, _moveArea->DoesAreaContainPosition(checked));
    if (!_targetWithinBorder && _snapToSoftBorder) {
        // Only the crossing adds a direction. One more in each frame outside would turn the glide
        // around again and again.
        if (wasWithin && _settings.EnableBounceFromBorder)
            _reflectionNormals.push_back(_moveArea->GetInnerNormalOfNextBorderPosition(_intendedTargetPos));
        _intendedTargetPos = _moveArea->NextBorderPosition(_intendedTargetPos);
    }
    setTarget(_intendedTargetPos, _settings.TweenSpeed, _settings.DefaultTweenMode);
}

void CameraMoveHandler::setTarget(const glm::vec3& position, float seconds, engine::Ease ease) {
    // LateTick comes here in each frame. Without this return it would restart the running tween,
    // with the default time and ease instead of those given to MoveTo.
    if (glm::distance(position, *_targetPosition) < 1e-5f) return;
    _targetPosition = position;
    _currentTween.Kill();
    if (seconds <= 0) return _lookAtTarget->MoveTo(position);
    _currentTween = engine::MoveTo(*_lookAtTarget, position, seconds);
    _tweens.Start(_currentTween.By(ease).Then({this, &CameraMoveHandler::arrive}));
}
