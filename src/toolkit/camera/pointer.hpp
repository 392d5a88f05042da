#pragma once
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>

#include "engine/core/container.hpp"
#include "engine/core/describe.hpp"

class InputHandler;
namespace engine {
class Camera;
}

// Turns gestures into steps of the camera. The ground follows the finger, and glides on when the finger is lifted in
// motion.
class CameraPointerInputHandler : public engine::Hooks {
public:
    struct Settings {
        float ZoomFactor = 2;           // per pixel that two fingers come closer; positive steps zoom out
        float WheelZoomFactor = -900;   // per turn of the wheel; one notch is 0.1
        bool CameraZoomEnabled = true;  // with two fingers; the wheel always works
        bool CameraDragEnabled = true, InertinaEnabled = true;
        float InertinaFactor = 0.9f;            // the share of the gliding speed that remains after a frame
        float InertinaMagnitudeBorder = 0.01f;  // metres per frame; a slower glide ends
        // Three points that define the plane on which drags are measured. It is the ground.
        glm::vec3 PositionVector{0}, DirectionVector1{0, 0, 1}, DirectionVector2{-1, 0, 0};
        DESCRIBE(Settings,
                 (ZoomFactor, WheelZoomFactor, CameraZoomEnabled, CameraDragEnabled, InertinaEnabled, InertinaFactor,
                  InertinaMagnitudeBorder, PositionVector, DirectionVector1, DirectionVector2))
    };
    CameraPointerInputHandler(const Settings& settings, InputHandler& input, const engine::Camera& camera);

    void EndGlide() { _inertinaDragDelta = {}; }

    engine::Event<glm::vec3> DragTargetDelta;            // the movement of the ground in this frame
    engine::Event<float> ZoomDelta;                      // by the wheel
    engine::Event<float, glm::vec2, glm::vec2> Pinched;  // the zoom's step, and the points between the fingers

    std::optional<glm::vec3> RaycastDragPlane(glm::vec2 place) const;  // the ground at that pixel

private:
    void Tick(float seconds) override;
    void drag(glm::vec2 from, glm::vec2 to);
    glm::vec3 planeNormal() const;
    void pinch(float pixels, glm::vec2 from, glm::vec2 to);

    const Settings& _settings;
    const InputHandler& _input;
    engine::Ref<const engine::Camera> _camera;
    glm::vec3 _tickDelta{0}, _inertinaDragDelta{0};
    int _stillFrames = 0;  // of a drag, since its last step
    engine::Subscription _pressed, _dragged, _turned, _pinched;
};
