#pragma once
#include "engine/ui/graphic.hpp"

class CameraMoveHandler;
class CameraZoomHandler;
namespace engine {
class Camera;
class Input;
}

// Helps to design a scene. In a development build, F2 shows the area that the camera may look at, and in red how far a
// drag can pull it beyond.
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

// Helps to set the zoom: F2 also shows the camera's path from the side. The path is green with red marks from zoom 0 to
// 1, red up to the hard borders, and cyan beyond them. The offset is yellow, the line of sight white.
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
