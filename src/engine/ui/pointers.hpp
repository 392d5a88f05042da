#pragma once
#include <deque>

#include "engine/core/container.hpp"
#include "engine/core/node.hpp"

namespace engine {

class Input;
class Interface;
class Screen;

// A finger, or the mouse with its left button. Places are pixels from the lower left corner of the screen.
struct Pointer {
    static constexpr int Mouse = -1;
    int Id = Mouse;  // or the number of the finger
    glm::vec2 Position{0};
    glm::vec2 Start{0};     // where it was pressed
    glm::vec2 Movement{0};  // since the last OnDrag; in the first one since it was pressed
    glm::vec2 Velocity{0};  // pixels a second, over the last moment
    Ref<Node> Over = {};    // the foremost thing that catches it
};

// A component that derives from one of these four hears of the pointer on its node, and on everything beneath that has
// no such handler of its own. It has one pointer at a time. Once it is switched off it hears no more, not even the end.
class PressHandler {
public:
    virtual ~PressHandler() = default;
    virtual void OnPointerDown(const Pointer&) {}
    virtual void OnPointerSlid(bool /*isOver*/) {}  // off it or back, while it is held
    virtual void OnPointerUp(const Pointer&) {}     // also when a drag takes the press away
    virtual void OnPointerClick(const Pointer&) {}  // after that, if it is still over it and nothing was dragged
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
    // Comes at every press within it. True says that the finger has stopped it in full motion, and presses nothing.
    virtual bool Catch() { return false; }
    virtual bool TakesDrag(glm::vec2 /*way*/) const { return true; }  // or the next one above is asked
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

// Tells the interface, and the things of the world, what fingers and mouse do to them: first thing in every frame.
class Pointers : public Hooks {
public:
    Pointers(const Input& input, const Interface& interface, const Screen& screen, World& world);

    Event<Ref<Node>> OnAnyPress;  // on this node or on none, before its handlers hear of it

private:
    using Handlers = std::vector<Ref<Component>>;  // of one node
    struct Track : Pointer {
        enum { Hovering, Pressing, Sliding, Dragging } Stage = Hovering;  // sliding: no click, and no taker yet
        std::vector<Ref<Node>> Under;  // all that was there when it was pressed, front to back
        Handlers Hovered, Pressed, Dragged;
        bool IsOverPressed = false;
        glm::vec2 DraggedTo{0};
        std::deque<std::pair<double, glm::vec2>> Trail;
    };
    enum class Ending { Lifted, Cancelled };

    void EarlyTick(float seconds) override;
    int Order() const override { return -900; }  // right after the input

    void followMouse();
    void followFingers();
    void move(Track& track, glm::vec2 position);
    void hover(Track& track);
    void press(Track& track);
    void hold(Track& track);
    void beginDrag(Track& track);
    void release(Track& track, Ending ending);
    bool hasLeftItsPlace(const Track& track) const;
    Handlers unlessHeld(Handlers handlers, Handlers Track::*role) const;

    const Input& _input;
    const Interface& _interface;
    const Screen& _screen;
    const Time& _time;
    std::map<int, Track> _tracks;
};

}
