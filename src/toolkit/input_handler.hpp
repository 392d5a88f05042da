#pragma once
#include "engine/core/input.hpp"
#include "engine/core/node.hpp"
#include "foundation/observable.hpp"

class ScreenPositionsRepository;
namespace engine {
class Interface;
}

// What the player means with his mouse or his fingers, outside the interface: to select something, to drag the view, to
// zoom. A gesture that begins on the interface is none of these. Places are pixels.
class InputHandler : public engine::Hooks {
public:
    struct Settings {
        float SinglePointerMaximalSelectionTime = 0.25f;  // of the mouse; a finger may rest
        float SinglePointerMaximalSelectionDistance = 5;
        float OneFingerMaximalSelectionDistance = 5;
        unsigned UILayerMask = 32;
        int SwipeLayer = 6;          // of unseen strips that take swipes to the side, but let all else through
        float SwipeThreshold = 8;    // from there on it shows whether a drag on them is such a swipe
        float DragThreshold = 0.5f;  // of the mouse
        float OneFingerTouchToSwipeThreshold = 0.5f;
        float TwoFingersTouchToPinchThreshold = 0.5f;
        engine::MouseButton SelectionMouseButton = engine::MouseButton::Left;
        engine::MouseButton CameraDragMouseButton = engine::MouseButton::Left;
        float ScollingCancelTime = 0.1f;
        DESCRIBE(Settings, (SinglePointerMaximalSelectionTime, SinglePointerMaximalSelectionDistance,
                            OneFingerMaximalSelectionDistance, UILayerMask, SwipeLayer, SwipeThreshold, DragThreshold,
                            OneFingerTouchToSwipeThreshold, TwoFingersTouchToPinchThreshold, SelectionMouseButton,
                            CameraDragMouseButton, ScollingCancelTime))
    };
    InputHandler(const Settings& settings, const engine::Input& input, const engine::Interface& interface,
                 ScreenPositionsRepository& positions)
        : _settings(settings), _input(input), _interface(interface), _positions(positions) {}

    engine::Event<glm::vec2> SelectionPointerDown;  // anywhere, also on the interface
    engine::Event<engine::Node*> ObjectSelected;    // by every tap, also the same one again

    Observable<bool> Dragging;
    engine::Event<glm::vec2, glm::vec2> Dragged;  // from, to

    Observable<bool> Zooming;
    engine::Event<float> WheelTurned;  // a tenth for each notch upwards
    engine::Event<float> Pinched;      // by how much the fingers have closed

    void ButtonZoom(float wheel) { _buttonZoom += wheel; }  // as if the wheel were turned, wherever the mouse is
    void KeepZooming(float wheel) { _steadyZoom = wheel; }  // the same in every frame, until it is 0 again
    glm::vec2 SinglePointerPosition() const { return _pointer; }

private:
    // The mouse button or the only finger, while it is down.
    struct Press {
        glm::vec2 Start;
        bool MayDrag;
        engine::Ref<engine::Node> Tapped;  // as long as it can still be a tap
        float Seconds = 0, Distance = 0;
        std::optional<engine::MouseButton> Button = {};  // none for a finger
    };
    struct Pinch {
        float Distance;
        bool IsOnWorld;
    };

    void Tick(float seconds) override;
    int Order() const override { return -100; }  // before the camera
    void followMouse();
    void followFingers(const std::vector<engine::Touch>& touches);
    void followWheel(float seconds);
    void point(glm::vec2 place);
    void press(glm::vec2 place, std::optional<engine::MouseButton> button = {});
    void move(glm::vec2 place);
    void release();
    void pinch(glm::vec2 first, glm::vec2 second);
    bool isOverUI(glm::vec2 place) const;
    bool isOverSwipeStrip(glm::vec2 place) const;
    void checkDrag(glm::vec2 place);
    engine::Node* tappableAt(glm::vec2 place) const;

    const Settings& _settings;
    const engine::Input& _input;
    const engine::Interface& _interface;
    ScreenPositionsRepository& _positions;
    std::optional<Press> _press;
    std::optional<Pinch> _pinch;
    glm::vec2 _mouse{0};
    glm::vec2 _pointer{0};  // the mouse or the only finger, whichever has moved last
    float _buttonZoom = 0, _steadyZoom = 0;
    float _scrollingCountdown = 0;
};
