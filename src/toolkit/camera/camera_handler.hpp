#pragma once
#include "move.hpp"
#include "pointer.hpp"
#include "toolkit/input_handler.hpp"
#include "zoom.hpp"

class CameraHandler;

// Moves the camera of the current scene, for objects that live longer than a scene. Does nothing if the scene has none.
class CameraService {
public:
    void RegisterCameraHandler(CameraHandler& handler);
    void MoveTo(const glm::vec3& position, float seconds, engine::Ease ease = engine::Ease::SineOut) const;
    void ZoomTo(float zoom, float seconds, engine::Ease ease = engine::Ease::SineOut) const;

private:
    engine::Ref<CameraHandler> _currentCameraHandler;
};

// The parts of a scene's free camera.
struct CameraRig {
    CameraRig(InputHandler& input, CameraPointerInputHandler& pointer, CameraZoomHandler& zoom, CameraMoveHandler& move)
        : Input(input), Pointer(pointer), Zoom(zoom), Move(move) {}

    InputHandler& Input;
    CameraPointerInputHandler& Pointer;
    CameraZoomHandler& Zoom;
    CameraMoveHandler& Move;
};

// The free camera of a scene. It follows the player's gestures if the scene allows that, and the game's requests.
class CameraHandler : public engine::Object, public engine::Hooks, protected engine::Subscriber {
public:
    CameraHandler(const CameraRig& rig, CameraService& cameras);

    // If `seconds` is negative, these do nothing.
    virtual void MoveTo(const glm::vec3& position, float seconds, engine::Ease ease = engine::Ease::SineOut);
    virtual void ZoomTo(float zoom, float seconds, engine::Ease ease = engine::Ease::SineOut);

    const Observable<float>& CurrentCameraZoom() const { return _rig.Zoom.CurrentZoom(); }

protected:
    virtual bool mayMove() const { return true; }
    virtual bool mayZoom() const { return true; }
    bool isPinching() const { return _isPinching; }

    const CameraRig _rig;

private:
    void onDragging();
    void onDragStep(const glm::vec3& step);
    void onZooming();
    void onZoomStep(float step);
    void onPinch(float step, glm::vec2 from, glm::vec2 to);

    bool _isPinching = false;
};

// Binds the input and the camera parts of a scene. The scene's own installer binds its subclass of CameraHandler.
class CameraRigInstaller : public engine::Installer {
public:
    void Install(engine::Container& context) override;

private:
    engine::Ref<engine::Camera> _camera;  // its parent node is the point that it looks at
    InputHandler::Settings _inputSettings;
    CameraPointerInputHandler::Settings _pointerSettings;
    CameraZoomHandler::Settings _zoomSettings;
    CameraMoveHandler::Settings _moveSettings;
    DESCRIBE(CameraRigInstaller, (_camera, _inputSettings, _pointerSettings, _zoomSettings, _moveSettings))
};
