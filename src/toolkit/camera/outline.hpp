#pragma once
#include "engine/ui/graphic.hpp"

class CameraMoveHandler;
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
