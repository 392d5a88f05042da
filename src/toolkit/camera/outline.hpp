#pragma once
#include "engine/ui/graphic.hpp"

class CameraMoveHandler;
class CameraZoomHandler;
namespace engine {
class Camera;
class Input;
}

// For laying out a scene: in a development build F2 shows the area that the camera may look at, and in red how
// far a drag can pull it beyond.
class CameraMoveAreaOutline : public engine::Graphic {
public:
    void Construct(const CameraMoveHandler& move, const engine::Camera& camera, const engine::Input& input);

private:
    void OnFrame(float) override;
    void Paint(engine::Painter& painter, glm::vec2 size) override;
    void paintBorder(engine::Painter& painter, float margin, const engine::Colour& colour) const;

    const CameraMoveHandler* _move = nullptr;
    const engine::Camera* _camera = nullptr;
    const engine::Input* _input = nullptr;
    bool _isShown = false;
    DESCRIBE(CameraMoveAreaOutline, (), engine::Graphic)
};

// For tuning the zoom: F2 also shows the camera's path, seen from the side, for the camera itself looks along it. Green
// with red marks from 0 to 1, red up to the hard borders, cyan beyond; yellow is the offset, white the line of sight.
class CameraZoomGizmoDrawHandler : public engine::Graphic {
public:
    void Construct(const CameraZoomHandler& zoom, const engine::Input& input);

private:
    void OnFrame(float) override;
    void Paint(engine::Painter& painter, glm::vec2 size) override;

    const CameraZoomHandler* _zoom = nullptr;
    const engine::Input* _input = nullptr;
    bool _isShown = false;
    DESCRIBE(CameraZoomGizmoDrawHandler, (), engine::Graphic)
};
