#pragma once
#include <glm/vec2.hpp>

#include "engine/node.hpp"

namespace engine {

// The rectangle that a node of the interface fills, in canvas units, with y up. It hangs on the rectangle above it by
// two anchors, and keeps its node at its pivot. Everything beneath a rectangle has one; it fills its parent unless data
// say otherwise:
//     "Rect": [28, 196, 1024, 164]                          left, top, width, height
//     "Rect": { "top": 0, "height": 176 }                   left, right, top, bottom, width, height: what is not said
//     "Rect": { "width": 500, "height": 300 }               fills; a size alone stands in the middle
//     "Rect": { "AnchorMax": [0.4, 1], "SizeDelta": 1 }     or exactly
class Rect final : public Component {
public:
    void Construct();

    // Shares of the rectangle above, 0 to 1 from its lower left corner.
    glm::vec2 AnchorMin() const { return _anchorMin; }
    glm::vec2 AnchorMax() const { return _anchorMax; }
    glm::vec2 Pivot() const { return _pivot; }          // share of itself
    glm::vec2 SizeDelta() const { return _sizeDelta; }  // by how much it is larger than the span between its anchors
    glm::vec2 AnchoredPosition() const { return _anchoredPosition; }  // of the pivot, from the same share of that span
    void SetAnchorMin(glm::vec2 share);
    void SetAnchorMax(glm::vec2 share);
    void SetPivot(glm::vec2 share);
    void SetSizeDelta(glm::vec2 size);
    void SetAnchoredPosition(glm::vec2 position);

    // How far its corners are from their anchors.
    glm::vec2 OffsetMin() const;
    glm::vec2 OffsetMax() const;
    void SetOffsets(glm::vec2 min, glm::vec2 max);

    glm::vec2 Size() const { return _size; }
    void SetSize(glm::vec2 size);  // whatever its anchors are
    void SetWidth(float width);
    void SetHeight(float height);

    glm::vec2 LowerLeft() const { return -_pivot * _size; }  // seen from its node
    glm::vec2 ToLocal(glm::vec2 point) const;                // from pixels; seen from its node
    bool Contains(glm::vec2 point) const;                    // of the screen, in pixels

    static Rect* Of(const Node& node);  // none outside the interface

private:
    void OnPlaced() override;

    glm::vec2 _anchorMin{0}, _anchorMax{1}, _pivot{0.5f}, _sizeDelta{0}, _anchoredPosition{0};
    glm::vec2 _size{0};
};

}
