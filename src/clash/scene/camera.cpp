#include "camera.hpp"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

namespace SFL::Clashes {

CameraFit FitCamera(glm::vec2 field, BoundaryOffset bands, float referenceHeight, float widthToHeight) {
    const float covered = bands.TopOffset + bands.BottomOffset;
    const float height = std::max(field.y * (1 + covered / referenceHeight), field.x / widthToHeight);
    if (covered >= referenceHeight) return {height, 0};
    return {height, (bands.TopOffset - bands.BottomOffset) / 2 / (referenceHeight - covered) * field.y};
}

float CameraPositionAdjustment::heightOf(const engine::Rect& band) const {
    return band.Size().y * glm::length(glm::vec2(band.ToPixels()[1])) / _ui->MainCanvas->ScaleFactor();
}

void CameraPositionAdjustment::OnLateFrame(float) {
    const glm::vec2 canvas = engine::Rect::In(_ui->MainCanvas->Owner()).Size();
    const bool isWide = canvas.x > canvas.y;
    const GameFieldBoundary& field = isWide ? *_wideGameFieldBoundary : *_gameFieldBoundary;
    const float degrees = isWide ? _widePitch : _pitch;
    const CameraFit fit = FitCamera(field.Size(), {heightOf(*_topUIElement), heightOf(*_bottomUIElement)},
                                    _ui->MainCanvas->Reference().y, canvas.x / canvas.y);
    const float pitch = glm::radians(degrees);
    const glm::vec3 up(0, std::cos(pitch), -std::sin(pitch));
    const glm::vec3 back(0, std::sin(pitch), std::cos(pitch));
    const glm::vec2 offset = field.Offset();
    const glm::vec3 middle = field.Owner().Position() + glm::vec3(offset.x, 0, 0) + up * offset.y;
    constexpr float distance = 40;  // enough to have the whole scene in front of the camera
    const engine::Placement place{middle + up * fit.Shift + back * distance, {-degrees, 0, 0}};
    _camera->Height = fit.VisibleHeight;
    if (place != _camera->Owner().Local()) _camera->Owner().Place(place);
}

}
