#pragma once
#include <deque>
#include <optional>

#include "engine/core/container.hpp"
#include "engine/core/node.hpp"

namespace engine {

class Input;
class Interface;
class Screen;

// A finger, or the mouse with its left button. Places are pixels from the lower left corner of the screen.
struct Pointer {
    static constexpr int Mouse = -1;
    int Id = Mouse;  // Mouse, or the number of the finger
    glm::vec2 Position{0};
    glm::vec2 Start{0};     // where it was pressed
    glm::vec2 Movement{0};  // since the last OnDrag; for the first OnDrag, since the press
    glm::vec2 Velocity{0};  // pixels a second, over the last few frames
    Ref<Node> Over = {};    // the foremost node that catches it
};

// A component that derives from one of these four classes is told what the pointer does on its node, and on everything
// beneath that has no such handler of its own. It follows one pointer at a time; a drag by a finger that was pressed
// later ends the former one. Once it is switched off it is told nothing more, not even the end of a press or a drag.
class PressHandler {
public:
    virtual ~PressHandler() = default;
    virtual void OnPointerDown(const Pointer&) {}
    virtual void OnPointerSlid(bool /*isOver*/) {}  // the held pointer has left the node, or come back
    virtual void OnPointerUp(const Pointer&) {}     // also when the press becomes a drag that its node does not take
    // Called after OnPointerUp if the pointer is still over the node and nothing was dragged.
    virtual void OnPointerClick(const Pointer&) {}
};

class HoverHandler {
public:
    virtual ~HoverHandler() = default;
    virtual void OnPointerEnter(const Pointer&) {}
    virtual void OnPointerExit(const Pointer&) {}
};

class DragHandler {
public:
    virtual ~DragHandler() = default;
    // Called at every press within the node. Returns true if the finger has stopped a fast motion; then nothing is
    // pressed.
    virtual bool Catch() { return false; }
    virtual bool TakesDrag(glm::vec2 /*way*/) const { return true; }  // false: the next handler above is asked
    virtual void OnBeginDrag(const Pointer&) {}
    virtual void OnDrag(const Pointer&) {}
    virtual void OnEndDrag(const Pointer&) {}
};

class WheelHandler {
public:
    virtual ~WheelHandler() = default;
    virtual bool TakesWheel() const { return true; }
    virtual void OnScroll(float notches) = 0;  // up is positive
};

// Tells the interface, and the things of the world, what fingers and mouse do to them. If a tap opens a view, the
// second half of a double tap does not press what has appeared beneath the pointer.
class Pointers : public Hooks {
public:
    Pointers(const Input& input, const Interface& interface, const Screen& screen, World& world);

    Event<Ref<Node>> OnAnyPress;  // the pressed node, or none; raised before the handlers of that node are called

private:
    using Handlers = std::vector<Ref<Component>>;  // all of the same node
    struct Track : Pointer {
        // Sliding: moved too far for a click, but nothing takes the drag yet.
        enum { Hovering, Pressing, Sliding, Dragging } Stage = Hovering;
        std::vector<Ref<Node>> Under;  // everything that was under it when it was pressed, front to back
        Handlers Hovered, Pressed, Dragged;
        bool IsOverPressed = false;
        double PressedAt = 0;  // on the real clock
        glm::vec2 DraggedTo{0};
        std::deque<std::pair<double, glm::vec2>> Trail;
    };
    enum class Ending { Lifted, Cancelled };
    struct Press {
        double Time;  // on the real clock
        glm::vec2 Position;
        std::vector<Ref<Node>> Under;
    };

    void EarlyTick(float seconds) override;
    int Order() const override { return -900; }  // right after the input

    void followHeight();
    void followMouse();
    void followFingers();
    void move(Track& track, glm::vec2 position);
    void hover(Track& track);
    void press(Track& track);
    void hold(Track& track);
    void beginDrag(Track& track);
    bool takeOver(Track& track, const Handlers& dragged);
    void release(Track& track, Ending ending);
    bool hasLeftItsPlace(const Track& track) const;
    bool isSecondTapOnSomethingNew(const Track& track, const Handlers& pressed) const;
    Handlers unlessPressed(Handlers handlers) const;

    const Input& _input;
    const Interface& _interface;
    const Screen& _screen;
    const Time& _time;
    std::map<int, Track> _tracks;
    std::optional<Press> _lastPress;
};

}
