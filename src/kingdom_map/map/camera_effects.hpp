#pragma once
// Components that follow where a camera is, or how far it is zoomed.
#include "engine/motion/animator.hpp"

class CameraHandler;
class RegionViewCameraHandler;
namespace engine {
class Camera;
class Graphic;
class Input;
}

// Moves the clipping planes of a camera with its height.
class ZoomDependantClippingPlaneSetter : public engine::Component {
    void OnLateFrame(float) override;

    engine::Ref<engine::Camera> _camera;
    glm::vec2 _cameraYPositionRange{20, 100};
    glm::vec2 _cameraNearClippingPlaneRange{30, 400}, _cameraFarClippingPlaneRange{150, 500};
    DESCRIBE(ZoomDependantClippingPlaneSetter,
             (_camera, _cameraYPositionRange, _cameraNearClippingPlaneRange, _cameraFarClippingPlaneRange))
};

// Fades a picture or a text with the zoom, from its first change on.
class ZoomToTransparency : public engine::Component {
public:
    void Construct(const CameraHandler& camera) { _cameraHandler = &camera; }

private:
    void OnStart() override;
    void fade();

    engine::Curve _zoomToAlpha = 1;
    engine::Ref<engine::Graphic> _graphic;
    const CameraHandler* _cameraHandler = nullptr;
    DESCRIBE(ZoomToTransparency, (_zoomToAlpha, _graphic))
};

// Tells the animator of the water whether the camera of the map looks at the islands.
class ChangeWaterColorByCamPosition : public engine::Component {
public:
    void Construct(RegionViewCameraHandler& camera) { camHandler = &camera; }

private:
    void OnEnabled() override;
    void OnDisabled() override { _moving.End(); }
    void apply(const glm::vec3& position) { waterAnimator->Set("Island", position.z <= yChangeThreshold); }

    engine::Ref<engine::Animator> waterAnimator;
    float yChangeThreshold = 0;  // compared with z
    RegionViewCameraHandler* camHandler = nullptr;
    engine::Subscription _moving;
    DESCRIBE(ChangeWaterColorByCamPosition, (waterAnimator, yChangeThreshold))
};

// Pushes the camera on its node over the ground with the arrow keys, for trying out a scene.
class DalvoCameraMove : public engine::Component {
public:
    void Construct(const engine::Input& input) { _input = &input; }

private:
    void OnFixedStep(float) override;

    float movementFactor = 0.08f;
    const engine::Input* _input = nullptr;
    DESCRIBE(DalvoCameraMove, (movementFactor))
};
