#pragma once
#include "engine/scenery/camera.hpp"
#include "scene_information.hpp"

namespace SFL::Clashes {

// The rectangle that must be seen between the bands of the interface. It faces the camera, around its node.
class GameFieldBoundary : public engine::Component {
public:
    glm::vec2 Offset() const { return _offset; }
    glm::vec2 Size() const { return _size; }

private:
    glm::vec2 _offset{0};
    glm::vec2 _size{0};
    DESCRIBE(GameFieldBoundary, (_offset, _size))
};

// The heights of the two bands, in canvas units.
struct BoundaryOffset {
    float TopOffset = 0;
    float BottomOffset = 0;
};

// In metres at the middle of the battlefield.
struct CameraFit {
    float VisibleHeight;
    float Shift;  // upwards from that middle
};

// A screen too narrow for the field's width shows more than its height.
CameraFit FitCamera(glm::vec2 field, BoundaryOffset bands, float referenceHeight, float widthToHeight);

// Keeps the battlefield between the bands. Unchanged bands leave the camera untouched, so the kept picture stays valid.
class CameraPositionAdjustment : public engine::Component {
public:
    void Construct(const UIInformation& ui) { _ui = &ui; }

private:
    void OnLateFrame(float) override;
    float heightOf(const engine::Rect& band) const;

    engine::Ref<engine::Camera> _camera;
    engine::Ref<GameFieldBoundary> _gameFieldBoundary;
    engine::Ref<engine::Rect> _topUIElement, _bottomUIElement;
    float _pitch = 47;  // degrees below the horizon
    const UIInformation* _ui = nullptr;
    DESCRIBE(CameraPositionAdjustment, (_camera, _gameFieldBoundary, _topUIElement, _bottomUIElement, _pitch))
};

}
