#pragma once
#include "control.hpp"
#include "pointers.hpp"

namespace engine {

// A window on larger content, which follows the finger, glides on, and springs back from beyond its ends. A drag in
// another direction, or without anything to scroll, is left to the list around it. If the window changes its size, it
// still shows the same part of the content.
//     { "name": "List", "Mask": {}, "ScrollView": { "Content": "#Rows" }, "children": [
//         { "name": "Rows", "Rect": { "top": 0, "height": 0 }, "VerticalGroup": {}, "ContentSize": {} } ] }
class ScrollView : public Control, public DragHandler, public WheelHandler {
public:
    enum class Directions { Horizontal, Vertical, Both };
    BOOST_DESCRIBE_NESTED_ENUM(Directions, Horizontal, Vertical, Both)

    void Construct(World& world);

    Ref<Rect> Content;  // seen through the rectangle above it; other code may move and resize it, too
    Directions Direction = Directions::Vertical;
    bool IsElastic = true;
    // Shows the position within the rectangle above it, and is visible while the content moves.
    std::optional<Ref<Rect>> Thumb;

    glm::vec2 Velocity{0};        // velocity of the content, in canvas units a second
    Event<glm::vec2> OnScrolled;  // late in every frame in which the position has changed, for any reason

    // x is 0 at the left end and 1 at the right one; y is 1 at the top and 0 at the bottom.
    glm::vec2 Position() const;
    void SetHorizontalPosition(float share) { setPosition(0, share); }
    void SetVerticalPosition(float share) { setPosition(1, share); }
    void ScrollToTop();  // also ends any motion
    bool IsDragged() const { return _isDragged; }

private:
    struct Range {
        float Min, Max;  // limits of the content's anchored position
        float Beyond(float place) const { return place - std::clamp(place, Min, Max); }
    };

    void OnLateFrame(float) override;
    void OnDisabled() override;
    bool Catch() override;
    bool TakesDrag(glm::vec2 way) const override;
    void OnBeginDrag(const Pointer&) override { _isDragged = true; }
    void OnDrag(const Pointer& pointer) override;
    void OnEndDrag(const Pointer& pointer) override;
    bool TakesWheel() const override { return CanBeUsed() && canScroll(mainAxis()); }
    void OnScroll(float notches) override;

    void setPosition(int axis, float share);
    void keepPosition();
    float glide(int axis, float place, float seconds);
    void showThumb(float seconds);
    void stop() { Velocity = _wheelWay = {0, 0}; }
    glm::vec2 unitsOf(glm::vec2 pixels) const;
    Range range(int axis) const;
    bool movesAlong(int axis) const { return Direction == Directions::Both || axis == mainAxis(); }
    bool canScroll(int axis) const;
    int mainAxis() const { return Direction == Directions::Horizontal ? 0 : 1; }

    const Time* _time = nullptr;
    bool _isDragged = false;
    glm::vec2 _wheelWay{0};  // distance left to scroll after a turn of the wheel
    glm::vec2 _lastPosition{0, 1};
    glm::vec2 _lastPlace{0};
    glm::vec2 _lastWindow{0};       // size; 0 before the first frame
    glm::vec2 _keptPosition{0, 1};  // the last position that was not caused by a change of the window
    float _thumbSeconds = 0;        // seconds for which the thumb stays visible
    DESCRIBE(ScrollView, (Content, Direction, IsElastic, Thumb, OnScrolled, ScrollToTop), Control)
};

}
