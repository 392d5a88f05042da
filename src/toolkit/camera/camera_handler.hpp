#pragma once
#include "move.hpp"
#include "pointer.hpp"
#include "toolkit/input_handler.hpp"
#include "zoom.hpp"

class CameraHandler;

// Lets what outlives the scenes move the camera of the one that is shown, if that has any.
class CameraService {
public:
    void RegisterCameraHandler(CameraHandler& handler);
    void MoveTo(const glm::vec3& position, float seconds, engine::Ease ease = engine::Ease::SineOut) const;
    void ZoomTo(float zoom, float seconds, engine::Ease ease = engine::Ease::SineOut) const;

private:
    engine::Ref<CameraHandler> _currentCameraHandler;
};

// What the free camera of a scene is made of.
struct CameraRig {
    CameraRig(InputHandler& input, CameraPointerInputHandler& pointer, CameraZoomHandler& zoom, CameraMoveHandler& move)
        : Input(input), Pointer(pointer), Zoom(zoom), Move(move) {}

    InputHandler& Input;
    CameraPointerInputHandler& Pointer;
    CameraZoomHandler& Zoom;
    CameraMoveHandler& Move;
};

// The free camera of a scene: it follows the player's gestures, as far as its scene allows, and the game's requests.
class CameraHandler : public engine::Object, public engine::Hooks, protected engine::Subscriber {
public:
    CameraHandler(const CameraRig& rig, CameraService& cameras);

    // A negative time does nothing.
    virtual void MoveTo(const glm::vec3& position, float seconds, engine::Ease ease = engine::Ease::SineOut);
    virtual void ZoomTo(float zoom, float seconds, engine::Ease ease = engine::Ease::SineOut);

    const Observable<float>& CurrentCameraZoom() const { return _rig.Zoom.CurrentZoom(); }

protected:
    virtual bool mayMove() const { return true; }
    virtual bool mayZoom() const { return true; }

    const CameraRig _rig;

private:
    void onDragging();
    void onDragStep(const glm::vec3& step);
    void onZooming();
    void onZoomStep(float step);
};

// Gives a scene its gestures and the parts of its camera. The scene's own installer adds its kind of CameraHandler.
class CameraRigInstaller : public engine::Installer {
public:
    void Install(engine::Container& context) override;

private:
    engine::Ref<engine::Camera> _camera;  // beneath the node that it looks at
    InputHandler::Settings _inputSettings;
    CameraPointerInputHandler::Settings _pointerSettings;
    CameraZoomHandler::Settings _zoomSettings;
    CameraMoveHandler::Settings _moveSettings;
    DESCRIBE(CameraRigInstaller, (_camera, _inputSettings, _pointerSettings, _zoomSettings, _moveSettings))
};
