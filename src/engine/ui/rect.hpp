#pragma once
#include <glm/mat3x3.hpp>
#include <glm/vec2.hpp>

#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

namespace engine {

class Canvas;
class CanvasGroup;
class Control;
class Graphic;
class LayoutElement;
class LayoutGroup;
class Layouts;
class Mask;
class SizeKeeper;

// The length that something should have along one axis.
struct Wish {
    float Min = 0;
    float Preferred = 0;
    float Flexible = 0;  // its share of the free room
    bool IsOwn = false;  // the length was set or follows the contents, so that layouts do not stretch it
};

// The rectangle that a node of the interface fills, in canvas units, with y up. Two anchors tie it to the rectangle
// above it, and its node stands at its pivot. Every node beneath a rectangle has one, too. It fills the one above,
// unless design data say otherwise:
//     "Rect": [28, 196, 1024, 164]                          left, top, width, height
//     "Rect": { "top": 0, "height": 176 }                   also left, right, bottom, width; what is not said fills,
//     "Rect": { "width": 500, "height": 300 }               and a size alone stands in the middle
//     "Rect": { "AnchorMax": [0.4, 1], "SizeDelta": 1 }     or in the exact terms below
// The node's "at" moves it from there.
class Rect final : public Component {
public:
    void Construct(Layouts& layouts);

    // Shares of the rectangle above, 0 to 1 from its lower left corner.
    glm::vec2 AnchorMin() const { return _anchorMin; }
    glm::vec2 AnchorMax() const { return _anchorMax; }
    glm::vec2 Pivot() const { return _pivot; }          // share of its own size
    glm::vec2 SizeDelta() const { return _sizeDelta; }  // how much larger it is than the span between its anchors
    // The position of the pivot, counted from the point between the anchors that has the same share.
    glm::vec2 AnchoredPosition() const { return _anchoredPosition; }
    void SetAnchorMin(glm::vec2 share) { change(_anchorMin, share); }
    void SetAnchorMax(glm::vec2 share) { change(_anchorMax, share); }
    void SetPivot(glm::vec2 share) { change(_pivot, share); }
    void SetSizeDelta(glm::vec2 size) { change(_sizeDelta, size); }
    void SetAnchoredPosition(glm::vec2 position) { change(_anchoredPosition, position); }

    // Distances of its lower left and upper right corners from their anchors.
    glm::vec2 OffsetMin() const { return _anchoredPosition - _pivot * _sizeDelta; }
    glm::vec2 OffsetMax() const { return OffsetMin() + _sizeDelta; }
    void SetOffsets(glm::vec2 min, glm::vec2 max);

    glm::vec2 Size() const { return _size; }
    void SetSize(glm::vec2 size);  // works with any anchors
    void SetWidth(float width) { SetSize({width, _size.y}); }
    void SetHeight(float height) { SetSize({_size.x, height}); }

    // Points are in the coordinates of its node.
    glm::vec2 LowerLeft() const { return _lowerLeft; }
    bool Contains(glm::vec2 point, float minSize = 0) const;
    glm::mat3 ToPixels() const;
    glm::vec2 FromPixels(glm::vec2 pixel) const;
    glm::mat3 ToAbove() const;  // leads to the coordinates of the node above
    glm::vec2 FromAbove(glm::vec2 point) const;

    Rect* Above() const;
    static Rect* Of(const Node& node);  // null outside of the interface
    static Rect& In(Node& node);        // adds a rectangle if the node has none

    // Lays out this rectangle at the end of the frame. To be called when it, or something in it, wants another size.
    void AskForLayout();
    void LayOutNow();  // lays out everything that waits for it, at once

    // The length that was set; -1 if there is none, so that the rectangle fills the one above or the layout decides.
    float OwnLength(int axis) const { return _axes[axis].Own; }

    // For layouts. Axis 0 leads to the right, axis 1 downwards.
    const Wish& Wants(int axis);
    // The start counts from the upper left corner of the rectangle above.
    void Put(int axis, float start, float length);
    void Resize(int axis, float length);  // the point at its anchor stays where it is

    // Other components of the same node. Each of them sets its own field.
    struct {
        Ref<engine::Canvas> Canvas;
        Ref<CanvasGroup> Group;
        Ref<engine::Control> Control;
        Ref<engine::Mask> Mask;
        Ref<LayoutGroup> Layout;
        Ref<LayoutElement> Element;
        Ref<SizeKeeper> Keeper;
        std::vector<Ref<Graphic>> Graphics;
    } Has;

private:
    friend class Layouts;
    friend class RectReader;

    void OnEnabled() override { AskForLayout(); }
    void OnDisabled() override { AskForLayout(); }
    void OnPlaced() override;
    void OnChild(Node& child) override;

    void change(glm::vec2& value, glm::vec2 wanted);
    bool noteOwnSize();
    void place();
    void wait();
    Wish measure(int axis);
    void layOut(int axis);

    glm::vec2 _anchorMin{0}, _anchorMax{1}, _pivot{0.5f}, _sizeDelta{0}, _anchoredPosition{0};
    glm::vec2 _size{0}, _lowerLeft{0};
    glm::vec2 _anchor{0};  // the point from which the anchored position counts, in the coordinates of the node above
    Layouts* _layouts = nullptr;

    struct Axis {
        float Own = -1;
        engine::Wish Wish;
        bool IsMeasured = false;
        bool IsLaidOut = false;
    } _axes[2];
    bool _isWaiting = false;  // it waits for Layouts::Update
    DESCRIBE(Rect, ())
};

}
