#pragma once
// Components that react to the position or the zoom of a camera.
#include "engine/motion/animator.hpp"

class CameraHandler;
class RegionViewCameraHandler;
namespace engine {
class Camera;
class Graphic;
class Input;
}

// Sets the near and far clipping planes of a camera by its height.
class ZoomDependantClippingPlaneSetter : public engine::Component {
    void OnLateFrame(float) override;

    engine::Ref<engine::Camera> _camera;
    glm::vec2 _cameraYPositionRange{20, 100};
    glm::vec2 _cameraNearClippingPlaneRange{30, 400}, _cameraFarClippingPlaneRange{150, 500};
    DESCRIBE(ZoomDependantClippingPlaneSetter,
             (_camera, _cameraYPositionRange, _cameraNearClippingPlaneRange, _cameraFarClippingPlaneRange))
};

// Sets the opacity of a picture or a text by the zoom, from the first change of the zoom on.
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

// Tells the water's animator whether the map's camera is over the islands.
class ChangeWaterColorByCamPosition : public engine::Component {
public:
    void Construct(RegionViewCameraHandler& camera) { camHandler = &camera; }

private:
    void OnEnabled() override;
    void OnDisabled() override { _moving.End(); }
    void apply(const glm::vec3& position) { waterAnimator->Set("Island", position.z <= yChangeThreshold); }

    engine::Ref<engine::Animator> waterAnimator;
    float yChangeThreshold = 0;  // compared with the camera's z, in spite of its name
    RegionViewCameraHandler* camHandler = nullptr;
    engine::Subscription _moving;
    DESCRIBE(ChangeWaterColorByCamPosition, (waterAnimator, yChangeThreshold))
};

// Moves the node of a camera over the ground with the arrow keys. For developers who test a scene.
class DalvoCameraMove : public engine::Component {
public:
    void Construct(const engine::Input& input) { _input = &input; }

private:
    void OnFixedStep(float) override;

    float movementFactor = 0.08f;
    const engine::Input* _input = nullptr;
    DESCRIBE(DalvoCameraMove, (movementFactor))
};
