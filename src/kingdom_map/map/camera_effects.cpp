#include "camera_effects.hpp"

#include <glm/geometric.hpp>

#include "engine/core/input.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/ui/graphic.hpp"
#include "region_camera.hpp"

void ZoomDependantClippingPlaneSetter::OnLateFrame(float) {
    const float span = _cameraYPositionRange.y - _cameraYPositionRange.x;
    const float above = _camera->Owner().Position().y - _cameraYPositionRange.x;
    const float share = span > 0 ? std::clamp(above / span, 0.f, 1.f) : 0;
    _camera->Near = glm::mix(_cameraNearClippingPlaneRange.x, _cameraNearClippingPlaneRange.y, share);
    _camera->Far = glm::mix(_cameraFarClippingPlaneRange.x, _cameraFarClippingPlaneRange.y, share);
}

void ZoomToTransparency::OnStart() {
    Keep(_cameraHandler->CurrentCameraZoom().Subscribe({this, &ZoomToTransparency::fade}));
}

void ZoomToTransparency::fade() { _graphic->Tint.a = _zoomToAlpha(_cameraHandler->CurrentCameraZoom()); }

void ChangeWaterColorByCamPosition::OnEnabled() {
    _moving = camHandler->OnPositionChange.Subscribe({this, &ChangeWaterColorByCamPosition::apply});
    apply(camHandler->TargetPosition());
}

void DalvoCameraMove::OnFixedStep(float) {
    using engine::Key;
    const float ahead = _input->IsHeld(Key::Up) - _input->IsHeld(Key::Down);
    const float aside = _input->IsHeld(Key::Right) - _input->IsHeld(Key::Left);
    const glm::vec3 step = glm::vec3(Owner().ToWorld() * glm::vec4(aside, 0, -ahead, 0)) * movementFactor;
    const glm::vec3 level{step.x, 0, step.z};
    if (glm::length(level) < 1e-5f) return;
    engine::Placement place = Owner().Local();
    place.Position += glm::normalize(level) * glm::length(step);
    Owner().Place(place);
}
