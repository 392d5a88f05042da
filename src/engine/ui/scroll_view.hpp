#pragma once
#include "control.hpp"
#include "pointers.hpp"

namespace engine {

// A window on something larger that follows the finger, glides on, and springs back from beyond its ends. A drag in
// another direction, or with nothing to scroll, is left to the list around it.
//     { "name": "List", "Mask": {}, "ScrollView": { "Content": "#Rows" }, "children": [
//         { "name": "Rows", "Rect": { "top": 0, "height": 0 }, "VerticalGroup": {}, "ContentSize": {} } ] }
class ScrollView : public Control, public DragHandler, public WheelHandler {
public:
    enum class Directions { Horizontal, Vertical, Both };
    BOOST_DESCRIBE_NESTED_ENUM(Directions, Horizontal, Vertical, Both)

    void Construct(World& world);

    Ref<Rect> Content;  // seen through the rectangle above it; others may move and resize it, too
    Directions Direction = Directions::Vertical;
    bool IsElastic = true;
    std::optional<Ref<Rect>> Thumb;  // runs in the rectangle above it, and is seen while the content moves

    glm::vec2 Velocity{0};        // of the content, in canvas units a second
    Event<glm::vec2> OnScrolled;  // late in every frame in which its position has changed, whatever the cause

    // x is 0 at the left end and 1 at the right one; y is 1 at the top and 0 at the bottom.
    glm::vec2 Position() const;
    void SetHorizontalPosition(float share) { setPosition(0, share); }
    void SetVerticalPosition(float share) { setPosition(1, share); }
    void ScrollToTop();  // and stops there
    bool IsDragged() const { return _isDragged; }

private:
    struct Range {
        float Min, Max;  // of the content's anchored position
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
    glm::vec2 _wheelWay{0};  // that is still to go
    glm::vec2 _told{0, 1};
    glm::vec2 _toldPlace{0};
    float _thumbSeconds = 0;  // for which it is still seen
    DESCRIBE(ScrollView, (Content, Direction, IsElastic, Thumb, OnScrolled, ScrollToTop), Control)
};

}
