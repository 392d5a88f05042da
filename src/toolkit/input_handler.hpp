#pragma once
#include "engine/core/input.hpp"
#include "engine/core/node.hpp"
#include "foundation/observable.hpp"

class ScreenPositionsRepository;
namespace engine {
class Interface;
class Screen;
}

// Recognises what the player does outside the interface with the mouse or the fingers: selecting, dragging and zooming.
// Gestures that begin on the interface are ignored. Positions are in pixels.
class InputHandler : public engine::Hooks {
public:
    struct Settings {
        float SinglePointerMaximalSelectionTime = 0.25f;  // seconds; only for the mouse, as a finger may press longer
        float SinglePointerMaximalSelectionDistance = 5;  // only for the mouse; fingers may tremble as on a button
        unsigned UILayerMask = 32;
        int SwipeLayer = 6;          // the layer of invisible strips that react only to horizontal swipes
        float SwipeThreshold = 8;    // pixels after which a drag on such a strip counts as horizontal or not
        float DragThreshold = 0.5f;  // pixels, for the mouse
        float OneFingerTouchToSwipeThreshold = 0.5f;
        float TwoFingersTouchToPinchThreshold = 0.5f;
        engine::MouseButton SelectionMouseButton = engine::MouseButton::Left;
        engine::MouseButton CameraDragMouseButton = engine::MouseButton::Left;
        float ScollingCancelTime = 0.1f;
        DESCRIBE(Settings,
                 (SinglePointerMaximalSelectionTime, SinglePointerMaximalSelectionDistance, UILayerMask, SwipeLayer,
                  SwipeThreshold, DragThreshold, OneFingerTouchToSwipeThreshold, TwoFingersTouchToPinchThreshold,
                  SelectionMouseButton, CameraDragMouseButton, ScollingCancelTime))
    };
    InputHandler(const Settings& settings, const engine::Input& input, const engine::Interface& interface,
                 const engine::Screen& screen, ScreenPositionsRepository& positions)
        : _settings(settings), _input(input), _interface(interface), _screen(screen), _positions(positions) {}

    engine::Event<glm::vec2> SelectionPointerDown;  // raised everywhere, also on the interface
    engine::Event<engine::Node*> ObjectSelected;    // raised by every tap, even if the object is selected already

    Observable<bool> Dragging;
    engine::Event<glm::vec2, glm::vec2> Dragged;  // the former and the new position
    bool IsDraggedByFinger() const { return Dragging && !_press->Button; }

    Observable<bool> Zooming;
    engine::Event<float> WheelTurned;  // 0.1 for each notch upwards
    // The pixels by which two fingers have come closer, and the former and the new point between them.
    engine::Event<float, glm::vec2, glm::vec2> Pinched;

    // Has the effect of a turn of the wheel, wherever the mouse is.
    void ButtonZoom(float wheel) { _buttonZoom += wheel; }
    void KeepZooming(float wheel) { _steadyZoom = wheel; }  // turns by this amount in every frame until it is set to 0
    glm::vec2 SinglePointerPosition() const { return _pointer; }

private:
    // The mouse button that is held, or the only finger on the screen.
    struct Press {
        glm::vec2 Start;
        bool MayDrag;
        engine::Ref<engine::Node> Tapped;  // null once it cannot become a tap any more
        float Seconds = 0, Distance = 0;
        std::optional<engine::MouseButton> Button = {};  // empty for a finger
    };
    struct Pinch {
        float Distance;
        glm::vec2 Middle;
        bool IsOnWorld;
    };
    struct Stay {
        glm::vec2 Place;
        double Since;
    };

    void Tick(float seconds) override;
    int Order() const override { return -100; }  // runs before the camera
    void followMouse();
    std::vector<engine::Touch> playingFingers();
    std::optional<engine::MouseButton> pressedButton() const;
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
    const engine::Screen& _screen;
    ScreenPositionsRepository& _positions;
    std::optional<Press> _press;
    std::optional<Pinch> _pinch;
    std::map<int, Stay> _stays;  // of the fingers, by their numbers
    double _now = 0;             // seconds of this handler
    double _pressedAt = 0;       // the last press of any finger or of the mouse
    glm::vec2 _mouse{0};
    glm::vec2 _pointer{0};  // the position of the mouse or the only finger, whichever has moved last
    float _buttonZoom = 0, _steadyZoom = 0;
    float _scrollingCountdown = 0;
};
