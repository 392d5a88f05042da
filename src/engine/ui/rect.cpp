#include "rect.hpp"

#include <glm/matrix.hpp>

#include "canvas.hpp"
#include "engine/core/assign.hpp"
#include "layout.hpp"

namespace engine {

Rect* Rect::Of(const Node& node) {
    for (const auto& component : node.Components())
        if (&typeid(*component) == &typeid(Rect)) return static_cast<Rect*>(component.get());
    return nullptr;
}

Rect& Rect::In(Node& node) {
    Rect* rect = Of(node);
    return rect ? *rect : node.Add<Rect>();
}

Rect* Rect::Above() const { return Owner().Parent() ? Of(*Owner().Parent()) : nullptr; }

void Rect::Construct(Layouts& layouts) {
    _layouts = &layouts;
    noteOwnSize();
    _anchoredPosition += glm::vec2(Owner().Local().Position);
    place();
    for (const auto& child : Owner().Children()) In(*child);
}

void Rect::OnChild(Node& child) {
    if (child.Parent() == &Owner()) In(child).place();
    AskForLayout();
}

void Rect::OnPlaced() {
    if (_layouts) _anchoredPosition = glm::vec2(Owner().Local().Position) - _anchor;
}

void Rect::change(glm::vec2& value, glm::vec2 wanted) {
    if (value == wanted) return;
    value = wanted;
    place();
    if (noteOwnSize()) AskForLayout();
}

bool Rect::noteOwnSize() {
    bool isNew = false;
    for (int axis = 0; axis < 2; ++axis) {
        const float own = _anchorMin[axis] == _anchorMax[axis] ? _sizeDelta[axis] : -1;
        isNew |= Assign(_axes[axis].Own, own);
    }
    return isNew;
}

// Works out place and size from the rectangle above, and then those of the rectangles beneath.
void Rect::place() {
    if (!_layouts) return;
    const Rect* above = Above();
    const glm::vec2 room = above ? above->_size : glm::vec2(0);
    const glm::vec2 span = (_anchorMax - _anchorMin) * room;
    _anchor = _anchorMin * room + _pivot * span + (above ? above->_lowerLeft : glm::vec2(0));

    Placement local = Owner().Local();
    const glm::vec3 position{_anchor + _anchoredPosition, local.Position.z};
    if (position != local.Position) {
        local.Position = position;
        Owner().Place(local);
    }
    const glm::vec2 size = span + _sizeDelta;
    const glm::vec2 lowerLeft = -_pivot * size;
    if (size == _size && lowerLeft == _lowerLeft) return;
    const glm::bvec2 isResized = glm::notEqual(std::exchange(_size, size), size);
    _lowerLeft = lowerLeft;
    for (const auto& child : Owner().Children())
        if (Rect* rect = Of(*child)) rect->place();
    // At another width, a text may need another height.
    if (isResized.x) _axes[0].IsLaidOut = _axes[1].IsMeasured = false;
    if (isResized.x || isResized.y) {
        _axes[1].IsLaidOut = false;
        wait();
    }
}

void Rect::SetOffsets(glm::vec2 min, glm::vec2 max) {
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + _pivot * _sizeDelta);
}

void Rect::SetSize(glm::vec2 size) { SetSizeDelta(_sizeDelta + size - _size); }

// The interface is flat. If something is turned in space, only its view from the front counts.
static glm::mat3 flat(const Placement& place) {
    if (place.Turn == glm::vec3(0))
        return {place.Scale.x, 0, 0, 0, place.Scale.y, 0, place.Position.x, place.Position.y, 1};
    const glm::mat4 solid = place.ToParent();
    return {solid[0].x, solid[0].y, 0, solid[1].x, solid[1].y, 0, solid[3].x, solid[3].y, 1};
}

glm::mat3 Rect::ToAbove() const {
    const Placement motion = Owner().Motion();
    const glm::mat3 place = flat(Owner().Local());
    return motion == Placement() ? place : place * flat(motion);
}

glm::mat3 Rect::ToPixels() const {
    if (const Rect* above = Above()) return above->ToPixels() * ToAbove();
    return Has.Canvas ? Has.Canvas->ToPixels() : ToAbove();
}

static glm::vec2 within(const Placement& place, glm::vec2 point) {
    if (place.Turn == glm::vec3(0)) return (point - glm::vec2(place.Position)) / glm::vec2(place.Scale);
    return glm::inverse(flat(place)) * glm::vec3(point, 1);
}

glm::vec2 Rect::FromAbove(glm::vec2 point) const {
    const Placement motion = Owner().Motion();
    point = within(Owner().Local(), point);
    return motion == Placement() ? point : within(motion, point);
}

glm::vec2 Rect::FromPixels(glm::vec2 pixel) const {
    if (const Rect* above = Above()) return FromAbove(above->FromPixels(pixel));
    return glm::inverse(ToPixels()) * glm::vec3(pixel, 1);
}

bool Rect::Contains(glm::vec2 point, float minSize) const {
    const glm::vec2 fromMiddle = glm::abs(point - _lowerLeft - _size / 2.f), size = glm::max(_size, minSize);
    return fromMiddle.x <= size.x / 2 && fromMiddle.y <= size.y / 2;
}

}
