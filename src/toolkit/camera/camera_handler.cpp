#include "camera_handler.hpp"

#include "engine/core/application.hpp"
#include "engine/core/world.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/ui/orientation.hpp"
#include "toolkit/layout/screen_positions.hpp"

void CameraService::RegisterCameraHandler(CameraHandler& handler) { _currentCameraHandler = &handler; }

void CameraService::MoveTo(const glm::vec3& position, float seconds, engine::Ease ease) const {
    if (_currentCameraHandler) _currentCameraHandler->MoveTo(position, seconds, ease);
}

void CameraService::ZoomTo(float zoom, float seconds, engine::Ease ease) const {
    if (_currentCameraHandler) _currentCameraHandler->ZoomTo(zoom, seconds, ease);
}

CameraHandler::CameraHandler(const CameraRig& rig, CameraService& cameras) : _rig(rig) {
    cameras.RegisterCameraHandler(*this);
    Keep(rig.Input.Dragging.Subscribe({this, &CameraHandler::onDragging}));
    Keep(rig.Input.Zooming.Subscribe({this, &CameraHandler::onZooming}));
    Keep(rig.Pointer.DragTargetDelta.Subscribe({this, &CameraHandler::onDragStep}));
    Keep(rig.Pointer.ZoomDelta.Subscribe({this, &CameraHandler::onZoomStep}));
    Keep(rig.Pointer.Pinched.Subscribe({this, &CameraHandler::onPinch}));
}

void CameraHandler::MoveTo(const glm::vec3& position, float seconds, engine::Ease ease) {
    if (seconds < 0) return;
    _rig.Pointer.EndGlide();
    _rig.Move.MoveTo(position, seconds, ease);
}

void CameraHandler::ZoomTo(float zoom, float seconds, engine::Ease ease) {
    if (seconds >= 0) _rig.Zoom.ZoomTo(zoom, seconds, ease);
}

// The end of a gesture is always handled, even if moving is forbidden now, so that the camera returns from beyond its
// borders. So is the beginning of a drag, because it may outlast the ban. It must not end a flight of the camera then.
void CameraHandler::onDragging() { _rig.Move.SetDragging(_rig.Input.Dragging, mayMove()); }

void CameraHandler::onZooming() {
    if (mayZoom() || !_rig.Input.Zooming) _rig.Zoom.SetSnapToSoftBorder(!_rig.Input.Zooming);
    if (!_rig.Input.Zooming && std::exchange(_isPinching, false)) onDragging();
}

void CameraHandler::onDragStep(const glm::vec3& step) {
    if (mayMove()) _rig.Move.MoveBy(-step);
}

void CameraHandler::onZoomStep(float step) {
    if (mayZoom()) _rig.Zoom.ZoomBy(step);
}

// Two fingers hold the ground as one does: they catch the camera where it is, and what lies between them stays there.
void CameraHandler::onPinch(float step, glm::vec2 from, glm::vec2 to) {
    if (!mayZoom()) return;
    if (!std::exchange(_isPinching, true)) {
        _rig.Zoom.Stop();
        _rig.Move.SetDragging(true, mayMove());
        if (mayMove()) _rig.Move.Stop();
    }
    const auto held = _rig.Pointer.RaycastDragPlane(from);
    _rig.Zoom.ZoomBy(step, 0);
    const auto seen = _rig.Pointer.RaycastDragPlane(to);
    if (held && seen && mayMove()) _rig.Move.MoveAtOnceBy(*held - *seen);
}

void CameraRigInstaller::Install(engine::Container& context) {
    context.Instance(*_camera);
    context.Instance(LookAtTarget{_camera->Owner().Parent()});
    context.Instance(_inputSettings);
    context.Instance(_pointerSettings);
    context.Instance(_zoomSettings);
    context.Instance(_moveSettings);
    context.Single<InputHandler>();
    context.Single<CameraPointerInputHandler>();
    context.Single<CameraZoomHandler>();
    context.Single<CameraMoveHandler>();
    context.Single<CameraRig>();
}
