#pragma once
#include <glm/vec3.hpp>

#include "engine/core/container.hpp"
#include "engine/core/describe.hpp"

class InputHandler;
namespace engine {
class Camera;
}

// Turns gestures into steps of the camera: the ground follows the finger, and glides on when it is thrown.
class CameraPointerInputHandler : public engine::Hooks {
public:
    struct Settings {
        float ZoomFactor = 2;           // for each pixel that the fingers close; positive steps lead away
        float WheelZoomFactor = -900;   // a notch of the wheel is a tenth
        bool CameraZoomEnabled = true;  // by two fingers; the wheel always zooms
        bool CameraDragEnabled = true, InertinaEnabled = true;
        float InertinaFactor = 0.9f;            // what is left of a throw after a frame
        float InertinaMagnitudeBorder = 0.01f;  // metres a frame at which it ends
        // Three points of the plane on which drags are measured: the ground.
        glm::vec3 PositionVector{0}, DirectionVector1{0, 0, 1}, DirectionVector2{-1, 0, 0};
        DESCRIBE(Settings,
                 (ZoomFactor, WheelZoomFactor, CameraZoomEnabled, CameraDragEnabled, InertinaEnabled, InertinaFactor,
                  InertinaMagnitudeBorder, PositionVector, DirectionVector1, DirectionVector2))
    };
    CameraPointerInputHandler(const Settings& settings, InputHandler& input, const engine::Camera& camera);

    engine::Event<glm::vec3> DragTargetDelta;  // how far the ground was moved in this frame
    engine::Event<float> ZoomDelta;

private:
    void Tick(float seconds) override;
    void drag(glm::vec2 from, glm::vec2 to);
    glm::vec3 planeNormal() const;
    std::optional<glm::vec3> raycastDragPlane(glm::vec2 place) const;
    void pinch(float pixels);

    const Settings& _settings;
    const InputHandler& _input;
    engine::Ref<const engine::Camera> _camera;
    glm::vec3 _tickDelta{0}, _inertinaDragDelta{0};
    engine::Subscription _pressed, _dragged, _turned, _pinched;
};
