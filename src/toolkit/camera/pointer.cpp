#include "pointer.hpp"

#include <glm/geometric.hpp>

#include "engine/scenery/camera.hpp"
#include "toolkit/input_handler.hpp"

CameraPointerInputHandler::CameraPointerInputHandler(const Settings& settings, InputHandler& input,
                                                     const engine::Camera& camera)
    : _settings(settings),
      _input(input),
      _camera(&camera),
      _pressed(input.SelectionPointerDown.Subscribe([this](glm::vec2) { _inertinaDragDelta = {}; })),
      _dragged(input.Dragged.Subscribe({this, &CameraPointerInputHandler::drag})),
      _turned(input.WheelTurned.Subscribe([this](float wheel) { zoom(wheel * _settings.WheelZoomFactor); })),
      _pinched(input.Pinched.Subscribe([this](float pixels) { zoom(pixels * _settings.ZoomFactor); })) {}

void CameraPointerInputHandler::drag(glm::vec2 from, glm::vec2 to) {
    if (!_settings.CameraDragEnabled) return;
    const engine::Ray former = _camera->RayThrough(from), current = _camera->RayThrough(to);
    const auto formerDistance = former.DistanceToLevel(), currentDistance = current.DistanceToLevel();
    if (!formerDistance || !currentDistance) return;
    _tickDelta += current.At(*currentDistance) - former.At(*formerDistance);
    _tickDelta.y = 0;
}

void CameraPointerInputHandler::zoom(float step) {
    if (_settings.CameraZoomEnabled) ZoomDelta(step);
}

// A throw is the running mean of the last steps, so a finger that rests before it lifts throws nothing.
void CameraPointerInputHandler::Tick(float) {
    if (_settings.InertinaEnabled && !_input.Dragging) {
        _inertinaDragDelta *= _settings.InertinaFactor;
        const bool glides = glm::length(_inertinaDragDelta) > _settings.InertinaMagnitudeBorder;
        if (glides && _tickDelta == glm::vec3(0)) _tickDelta = _inertinaDragDelta;
    }
    const glm::vec3 step = std::exchange(_tickDelta, {});
    const float length = glm::length(step);
    _inertinaDragDelta = length > 0 ? step / length * (glm::length(_inertinaDragDelta) + length) / 2.f : step;
    if (length > 0) DragTargetDelta(step);
}
