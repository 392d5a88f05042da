#pragma once
#include "engine/scenery/camera.hpp"
#include "scene_information.hpp"

namespace SFL::Clashes {

// The area that must be visible between the upper and lower part of the interface. It faces the camera, with its node
// in the middle.
class GameFieldBoundary : public engine::Component {
public:
    glm::vec2 Offset() const { return _offset; }
    glm::vec2 Size() const { return _size; }

private:
    glm::vec2 _offset{0};
    glm::vec2 _size{0};
    DESCRIBE(GameFieldBoundary, (_offset, _size))
};

// The heights of the interface at the top and bottom, in canvas units.
struct BoundaryOffset {
    float TopOffset = 0;
    float BottomOffset = 0;
};

// In metres.
struct CameraFit {
    float VisibleHeight;
    float Shift;  // how far the camera looks above the middle
};

// Calculates how the camera shows the whole field. On a narrow screen the width decides, so more than the field's
// height is visible.
CameraFit FitCamera(glm::vec2 field, BoundaryOffset bands, float referenceHeight, float widthToHeight);

// Moves the camera so that the battlefield is between the upper and lower part of the interface. It does so only if
// needed, because a moved camera needs a new picture of the scene.
class CameraPositionAdjustment : public engine::Component {
public:
    void Construct(const UIInformation& ui) { _ui = &ui; }

private:
    void OnLateFrame(float) override;
    float heightOf(const engine::Rect& band) const;

    engine::Ref<engine::Camera> _camera;
    engine::Ref<GameFieldBoundary> _gameFieldBoundary, _wideGameFieldBoundary;
    engine::Ref<engine::Rect> _topUIElement, _bottomUIElement;
    float _pitch = 40, _widePitch = 27;  // degrees below the horizon; the wide ones if the screen is wider than high
    const UIInformation* _ui = nullptr;
    DESCRIBE(CameraPositionAdjustment,
             (_camera, _gameFieldBoundary, _wideGameFieldBoundary, _topUIElement, _bottomUIElement, _pitch, _widePitch))
};

}
