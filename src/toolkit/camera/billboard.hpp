#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

namespace engine {
class Camera;
}

// Keeps a canvas in the world readable. Its size on the screen changes less with the distance than that of other
// objects.
class Billboard : public engine::Component {
public:
    void Construct(const engine::Camera& camera) { _camera = &camera; }

private:
    void OnLateFrame(float) override;

    float _trueSizeAt = 42;  // metres from the camera at which it has its true size
    float _minSize = 0;      // the least size on the screen, as a share of the size at _trueSizeAt
    const engine::Camera* _camera = nullptr;
    DESCRIBE(Billboard, (_trueSizeAt, _minSize))
};
