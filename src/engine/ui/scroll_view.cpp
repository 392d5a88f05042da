#include "scroll_view.hpp"

#include <cmath>
#include <glm/geometric.hpp>

#include "canvas.hpp"
#include "engine/core/assign.hpp"
#include "engine/core/world.hpp"

namespace engine {

static constexpr float Friction = 2, Spring = 13, WheelPace = 18;  // rates a second
static constexpr float Give = 0.55f;  // share of the finger's motion that the content follows just beyond an end
static constexpr float RestingSpeed = 8, CatchingSpeed = 200, TopSpeed = 14000, WheelStep = 220;
static constexpr float ThumbStays = 0.8f, ThumbFades = 0.25f, ShortestThumb = 0.08f;

// The content follows a finger less and less beyond an end, so that it never leaves its window.
static float stretchOf(float pull, float window) { return pull * Give * window / (std::abs(pull) * Give + window); }
static float pullOf(float stretch, float window) {
    return stretch * window / (Give * std::max(window - std::abs(stretch), 1.f));
}

void ScrollView::Construct(World& world) {
    _time = &world.Clock();
    if (Thumb) CanvasGroup::In((*Thumb)->Owner()).Alpha = 0;
}

// Content that is smaller than its window stays at the upper left corner.
ScrollView::Range ScrollView::range(int axis) const {
    const Rect& window = *Content->Above();
    const Placement& local = Content->Owner().Local();
    const float lowerEdge = local.Position[axis] + Content->LowerLeft()[axis] * local.Scale[axis];
    // The place at which the lower edges of content and window meet.
    const float flush = Content->AnchoredPosition()[axis] + window.LowerLeft()[axis] - lowerEdge;
    const float excess = Content->Size()[axis] * local.Scale[axis] - window.Size()[axis];
    if (excess > 0) return {flush - excess, flush};
    return axis == 0 ? Range{flush, flush} : Range{flush - excess, flush - excess};
}

bool ScrollView::canScroll(int axis) const {
    const auto [min, max] = range(axis);
    return movesAlong(axis) && max - min > 0.5f;
}

glm::vec2 ScrollView::Position() const {
    glm::vec2 position{0, 1};
    for (int axis = 0; axis < 2; ++axis)
        if (const auto [min, max] = range(axis); canScroll(axis))
            position[axis] = (max - Content->AnchoredPosition()[axis]) / (max - min);
    return position;
}

void ScrollView::setPosition(int axis, float share) {
    Content->LayOutNow();  // rows may just have been added
    const auto [min, max] = range(axis);
    glm::vec2 place = Content->AnchoredPosition();
    place[axis] = std::lerp(max, min, share);
    Content->SetAnchoredPosition(place);
    _wheelWay[axis] = 0;
    _keptPosition[axis] = share;
    _lastWindow = Content->Above()->Size();
}

void ScrollView::keepPosition() {
    const glm::vec2 window = Content->Above()->Size();
    const bool isFirst = _lastWindow == glm::vec2(0);
    if (!Assign(_lastWindow, window) || isFirst) return;
    const glm::vec2 position = _keptPosition;
    for (int axis = 0; axis < 2; ++axis)
        if (movesAlong(axis)) setPosition(axis, position[axis]);
    _lastPlace = Content->AnchoredPosition();
}

void ScrollView::ScrollToTop() {
    stop();
    SetVerticalPosition(1);
}

void ScrollView::OnDisabled() {
    stop();
    _isDragged = false;
}

bool ScrollView::Catch() {
    const bool isFast = glm::length(Velocity) > CatchingSpeed;
    stop();
    return isFast;
}

bool ScrollView::TakesDrag(glm::vec2 way) const {
    const int axis = std::abs(way.x) > std::abs(way.y) ? 0 : 1;
    return CanBeUsed() && canScroll(axis);
}

glm::vec2 ScrollView::unitsOf(glm::vec2 pixels) const {
    const Rect& window = *Content->Above();
    return (window.FromPixels(pixels) - window.FromPixels({0, 0})) * glm::vec2(canScroll(0), canScroll(1));
}

void ScrollView::OnDrag(const Pointer& pointer) {
    const glm::vec2 way = unitsOf(pointer.Movement), window = Content->Above()->Size();
    glm::vec2 place = Content->AnchoredPosition();
    for (int axis = 0; axis < 2; ++axis) {
        if (way[axis] == 0) continue;
        const Range range = this->range(axis);
        const float stretch = range.Beyond(place[axis]);
        const float finger = place[axis] - stretch + pullOf(stretch, window[axis]) + way[axis];
        const float pull = range.Beyond(finger);
        place[axis] = finger - pull + (IsElastic ? stretchOf(pull, window[axis]) : 0);
    }
    Content->SetAnchoredPosition(place);
    Velocity = unitsOf(pointer.Velocity);
}

void ScrollView::OnEndDrag(const Pointer& pointer) {
    _isDragged = false;
    Velocity = glm::clamp(unitsOf(pointer.Velocity), -TopSpeed, TopSpeed);
    for (int axis = 0; axis < 2; ++axis)  // content that is pulled beyond an end is not thrown any further
        if (range(axis).Beyond(Content->AnchoredPosition()[axis]) * Velocity[axis] > 0) Velocity[axis] = 0;
}

void ScrollView::OnScroll(float notches) {
    const int axis = mainAxis();
    const float way = _wheelWay[axis] + notches * (axis == 0 ? WheelStep : -WheelStep);
    _wheelWay[axis] = way - range(axis).Beyond(Content->AnchoredPosition()[axis] + way);
    Velocity = {0, 0};
}

void ScrollView::OnLateFrame(float) {
    const float seconds = _time->RealStep;
    keepPosition();
    glm::vec2 place = Content->AnchoredPosition();
    for (int axis = 0; axis < 2; ++axis)
        if (movesAlong(axis) && !_isDragged) place[axis] = glide(axis, place[axis], seconds);
    Content->SetAnchoredPosition(place);

    if (Assign(_lastPlace, place)) {
        _thumbSeconds = ThumbStays;
        _keptPosition = Position();
    }
    if (Thumb && _thumbSeconds > 0) showThumb(seconds);
    if (const glm::vec2 position = Position(); Assign(_lastPosition, position)) OnScrolled(position);
}

// Moves the content by its speed, or back from beyond an end. The formulas are exact, so the result is the same at any
// frame rate.
float ScrollView::glide(int axis, float place, float seconds) {
    float& speed = Velocity[axis];
    float& wheelWay = _wheelWay[axis];
    const Range range = this->range(axis);
    const float stretch = range.Beyond(place);
    if (std::abs(stretch) > 0.01f) {
        const float fading = std::exp(-Spring * seconds), push = speed + Spring * stretch;
        const float left = (stretch + push * seconds) * fading;
        speed = (speed - Spring * push * seconds) * fading;
        wheelWay = 0;
        if (IsElastic && (std::abs(left) > 0.5f || std::abs(speed) > RestingSpeed)) return place - stretch + left;
        speed = 0;
        return place - stretch;
    }
    if (speed == 0 && wheelWay == 0) return place;

    const float turned = std::abs(wheelWay) < 0.5f ? wheelWay : wheelWay * (1 - std::exp(-WheelPace * seconds));
    const float lost = speed * (1 - std::exp(-Friction * seconds));
    wheelWay -= turned;
    speed = std::abs(speed) < RestingSpeed ? 0 : speed - lost;
    place += turned + lost / Friction;
    if (IsElastic || range.Beyond(place) == 0) return place;
    speed = 0;
    return place - range.Beyond(place);
}

void ScrollView::showThumb(float seconds) {
    Rect& thumb = **Thumb;
    const int axis = mainAxis();
    const float seen = Content->Above()->Size()[axis] / Content->Size()[axis];
    const float length = canScroll(axis) ? std::max(seen, ShortestThumb) : 1;
    const float start = Position()[axis] * (1 - length);
    glm::vec2 lower = thumb.AnchorMin(), upper = thumb.AnchorMax();
    lower[axis] = std::clamp(start, 0.f, 1 - length / 2);
    upper[axis] = std::clamp(start + length, length / 2, 1.f);
    thumb.SetAnchorMin(lower);
    thumb.SetAnchorMax(upper);
    if (!_isDragged) _thumbSeconds -= seconds;
    CanvasGroup::In(thumb.Owner()).Alpha = canScroll(axis) ? std::clamp(_thumbSeconds / ThumbFades, 0.f, 1.f) : 0;
}

}
