#pragma once
#include "engine/motion/curve.hpp"
#include "engine/ui/control.hpp"
#include "engine/ui/pointers.hpp"

using CarouselItems = std::vector<engine::Ref<engine::Rect>>;

// Moves some items together, over a fixed number of frames, until one of them is at the origin.
class LerpSnap : public engine::Component {
public:
    void SetItems(CarouselItems items);
    void DoSnap();  // moves the nearest item to the origin
    void SnapTo(engine::Rect& item);
    void StopSnap() { _framesLeft = 0; }
    engine::Rect* Nearest(glm::vec2 point = {0, 0}) const;
    engine::Rect* Destination() const { return _framesLeft > 0 ? _target.Get() : Nearest(); }

    engine::Event<engine::Ref<engine::Rect>> onSnap;  // raised when the movement begins

private:
    void OnFrame(float) override;

    int _lerpFrames = 10;
    CarouselItems _items;
    engine::Ref<engine::Rect> _target;
    int _framesLeft = 0;
    DESCRIBE(LerpSnap, (_lerpFrames, onSnap))
};

// An endless strip of equal items. It follows the finger, glides on, and stops with one item in the middle. A notch of
// the mouse wheel moves it by one item, and a tapped item moves to the middle.
class Carousel : public engine::Control,
                 public engine::DragHandler,
                 public engine::PressHandler,
                 public engine::WheelHandler {
public:
    enum class Direction { Horizontal, Vertical };
    BOOST_DESCRIBE_NESTED_ENUM(Direction, Horizontal, Vertical)

    void SetItems(glm::vec2 size, CarouselItems items);  // ordered by position, the lowest first
    void SetVelocity(glm::vec2 unitsPerStep);
    engine::Rect& Content() const { return *_content; }
    const CarouselItems& Items() const { return _items; }
    int Axis() const { return _direction == Direction::Horizontal ? 0 : 1; }
    float Pitch() const { return _size + _spacing; }

private:
    void OnFrame(float seconds) override;
    void OnLateFrame(float) override { wrap(); }
    void OnDisabled() override;
    void OnPointerDown(const engine::Pointer&) override;
    void OnPointerUp(const engine::Pointer&) override;
    void OnPointerClick(const engine::Pointer& pointer) override;
    // Another finger may have thrown it since this one was pressed.
    void OnBeginDrag(const engine::Pointer& pointer) override { OnPointerDown(pointer); }
    void OnDrag(const engine::Pointer& pointer) override { move(unitsOf(pointer.Movement)); }
    void OnEndDrag(const engine::Pointer& pointer) override;
    void OnScroll(float notches) override;

    void move(float way);
    void wrap();
    float unitsOf(glm::vec2 pixels) const;
    LerpSnap* snap() const { return _lerpSnap && !_items.empty() ? _lerpSnap->Get() : nullptr; }

    engine::Ref<engine::Rect> _content;
    std::optional<engine::Ref<LerpSnap>> _lerpSnap;
    float _spacing = 10;
    Direction _direction = Direction::Horizontal;
    float _deteriation = 0.9f;     // the share of its speed that remains after a fixed step
    float _stopTolerance = 0.01f;  // it stops when the square of its speed is below this

    float _size = 0;
    CarouselItems _items;
    float _velocity = 0;     // canvas units per fixed step
    float _notches = 0;      // fractions of notches that the mouse wheel has turned so far
    bool _isMoving = false;  // also true while it still has to stop on an item
    bool _isPointerDown = false;
    bool _wasCaught = false;  // the player has stopped it by pressing, so this press is no tap
    DESCRIBE(Carousel, (_content, _lerpSnap, _spacing, _direction, _deteriation, _stopTolerance), engine::Control)
};

// Makes a carousel look and sound like a drum. The curves depend on an item's distance from the middle, counted in
// items.
class CarouselDrum : public engine::Component {
public:
    engine::Event<> OnItemPassed;  // raised when another item becomes the nearest to the middle

private:
    void OnLateFrame(float) override;
    int Order() const override { return 1; }  // runs after the carousel has moved its items

    engine::Ref<Carousel> _carousel;
    engine::Curve _distance{{0, 0}, {9, 9}};  // the distance at which the item appears
    engine::Curve _scale = 1, _flatness = 1, _opacity = 1;
    engine::Ref<engine::Rect> _middle;
    DESCRIBE(CarouselDrum, (_carousel, _distance, _scale, _flatness, _opacity, OnItemPassed))
};
