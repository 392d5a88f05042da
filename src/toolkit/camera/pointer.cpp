#include "pointer.hpp"

#include <glm/geometric.hpp>

#include "engine/scenery/camera.hpp"
#include "toolkit/input_handler.hpp"

CameraPointerInputHandler::CameraPointerInputHandler(const Settings& settings, InputHandler& input,
                                                     const engine::Camera& camera)
    : _settings(settings),
      _input(input),
      _camera(&camera),
      _pressed(input.SelectionPointerDown.Subscribe([this](glm::vec2) { EndGlide(); })),
      _dragged(input.Dragged.Subscribe({this, &CameraPointerInputHandler::drag})),
      _turned(input.WheelTurned.Subscribe([this](float wheel) { ZoomDelta(wheel * _settings.WheelZoomFactor); })),
      _pinched(input.Pinched.Subscribe({this, &CameraPointerInputHandler::pinch})) {}

void CameraPointerInputHandler::drag(glm::vec2 from, glm::vec2 to) {
    if (!_settings.CameraDragEnabled || !_camera) return;  // the scene may be closed during a drag
    const auto former = RaycastDragPlane(from), current = RaycastDragPlane(to);
    if (!former || !current) return;
    const glm::vec3 step = *current - *former, normal = planeNormal();
    // Removes the part across the plane, which only comes from rounding.
    _tickDelta += step - normal * glm::dot(step, normal);
}

glm::vec3 CameraPointerInputHandler::planeNormal() const {
    const glm::vec3& corner = _settings.PositionVector;
    return glm::normalize(glm::cross(_settings.DirectionVector1 - corner, _settings.DirectionVector2 - corner));
}

std::optional<glm::vec3> CameraPointerInputHandler::RaycastDragPlane(glm::vec2 place) const {
    const engine::Ray ray = _camera->RayThrough(place);
    const glm::vec3 normal = planeNormal();
    const float distance = glm::dot(_settings.PositionVector - ray.From, normal) / glm::dot(ray.Direction, normal);
    if (!std::isfinite(distance) || distance <= 0) return {};
    return ray.At(distance);
}

void CameraPointerInputHandler::pinch(float pixels, glm::vec2 from, glm::vec2 to) {
    EndGlide();
    if (_settings.CameraZoomEnabled) Pinched(pixels * _settings.ZoomFactor, from, to);
}

// After a drag the ground glides on at the average speed of the last steps. If the finger rests before it is lifted,
// the ground stops. A screen reports fingers in its own rhythm, so a moving finger may seem to rest for a few frames.
// The next step stands for those, too.
void CameraPointerInputHandler::Tick(float) {
    const int maxStillFrames = _input.IsDraggedByFinger() ? 3 : 0;
    glm::vec3 step = std::exchange(_tickDelta, {});
    if (const float length = glm::length(step); length > 0) {
        const float speed = length / float(1 + std::exchange(_stillFrames, 0));
        _inertinaDragDelta = step / length * (glm::length(_inertinaDragDelta) + speed) / 2.f;
    } else if (_input.Dragging) {
        if (_stillFrames < maxStillFrames) ++_stillFrames;
        else EndGlide();
    } else if (_settings.InertinaEnabled) {
        _stillFrames = 0;
        _inertinaDragDelta *= _settings.InertinaFactor;
        if (glm::length(_inertinaDragDelta) <= _settings.InertinaMagnitudeBorder) EndGlide();
        step = _inertinaDragDelta;
    }
    if (step != glm::vec3(0)) DragTargetDelta(step);
}
