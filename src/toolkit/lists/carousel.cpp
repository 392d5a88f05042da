/*
 * Moves a strip of evenly spaced items along one axis and brings one of them to rest at the
 * origin. A drag moves the items at once, its release gives them a speed that decays in OnFrame,
 * and when that is low the optional LerpSnap covers the remaining distance. Both components write
 * the same anchored positions, so a new movement must first end the other kind. CarouselDrum
 * leaves those positions alone and derives the look of the items from them.
 */
#include "carousel.hpp"

#include <cmath>

#include "engine/core/world.hpp"
#include "engine/ui/canvas.hpp"

static constexpr float CarouselTopSpeed = 0.9f;  // items per fixed step

void LerpSnap::SetItems(CarouselItems items) {
    StopSnap();
    _items = std::move(items);
}

engine::Rect* LerpSnap::Nearest(glm::vec2 point) const {
    const auto distance = [&](const auto& item) { return glm::distance(item->AnchoredPosition(), point); };
    return _items.empty() ? nullptr : std::ranges::min(_items, {}, distance).Get();
}

void LerpSnap::DoSnap() {
    if (engine::Rect* nearest = Nearest()) SnapTo(*nearest);
}

void LerpSnap::SnapTo(engine::Rect& item) {
    _target = &item;
    // At least 1, since OnFrame takes 0 as no movement. Target and count are set before the event,
    // so a handler already gets the new Destination.
    _framesLeft = std::max(_lerpFrames, 1);
    onSnap(_target);
}

void LerpSnap::OnFrame(float) {
    if (_framesLeft == 0 || !_target) return;
    // Computed before the loop moves the target itself. 100 units in 10 frames give 100/10, then
    // 90/9, and the last division by 1 ends at the origin.
    const glm::vec2 step = -_target->AnchoredPosition() / float(_framesLeft--);
    for (const auto& item : _items) item->SetAnchoredPosition(item->AnchoredPosition() + step);
}

void Carousel::SetItems(glm::vec2 size, CarouselItems items) {
    _size = size[Axis()];
    _items = std::move(items);
    _velocity = 0;
    _isMoving = false;
    const int count = int(_items.size());
    glm::vec2 position{0};
    // Five items of 100 with a spacing of 10 start at -(500 + 40 - 100) / 2 = -220, which puts the
    // third at 0.
    position[Axis()] = -(count * _size + (count - 1) * _spacing - count % 2 * _size) / 2;
    for (const auto& item : _items) {
        item->SetAnchoredPosition(position);
        position[Axis()] += Pitch();
    }
    // Not through snap(), which is null for an empty list and would leave LerpSnap with the old
    // items.
    if (_lerpSnap) (*_lerpSnap)->SetItems(_items);
}

void Carousel::SetVelocity(glm::vec2 unitsPerStep) {
    if (snap()) snap()->StopSnap();
    _velocity = unitsPerStep[Axis()];
    // Set even for a speed of 0, so that OnFrame finds the strip slow and snaps once no pointer is
    // down.
    _isMoving = true;
}

// Adds up the movement of all fixed steps in this frame, including parts of a step, so that the speed looks even.
void Carousel::OnFrame(float seconds) {
    if (!_isMoving || _isPointerDown) return;
    const float steps = seconds / float(engine::World::FixedStep);
    const float left = std::pow(_deteriation, steps);
    // Two steps at 0.9 cover 1 + 0.9 = (1 - 0.81) / 0.1 = 1.9 times the speed. A factor of 1 would
    // divide by zero.
    move(_velocity * (_deteriation < 1 ? (1 - left) / (1 - _deteriation) : steps));
    _velocity *= left;
    if (_velocity * _velocity > _stopTolerance) return;
    _velocity = 0;
    _isMoving = false;
    if (snap()) snap()->DoSnap();
}

void Carousel::move(float way) {
    glm::vec2 step{0};
    step[Axis()] = way;
    for (const auto& item : _items) item->SetAnchoredPosition(item->AnchoredPosition() + step);
    wrap();
}

void Carousel::wrap() {
    const float length = Pitch() * _items.size();
    for (const auto& item : _items) {
        glm::vec2 position = item->AnchoredPosition();
        // Four items with a pitch of 110 have a length of 440, and at rest one lies 220 away. The
        // margin of 1 keeps rounding from throwing it between the ends.
        if (std::abs(position[Axis()]) <= length / 2 + 1) continue;
        position[Axis()] = std::remainder(position[Axis()], length);
        item->SetAnchoredPosition(position);
    }
}

float Carousel::unitsOf(glm::vec2 pixels) const {
    return (_content->FromPixels(pixels) - _content->FromPixels({0, 0}))[Axis()];
}

void Carousel::OnDisabled() {
    _isPointerDown = false;
    _velocity = 0;
}

void Carousel::OnPointerDown(const engine::Pointer&) {
    // Must be read before SetVelocity clears the speed.
    _wasCaught = _velocity != 0;
    _isPointerDown = true;
    SetVelocity({0, 0});
}

void Carousel::OnPointerUp(const engine::Pointer&) { _isPointerDown = false; }

void Carousel::OnPointerClick(const engine::Pointer& pointer) {
    if (_wasCaught || !snap()) return;
    // The press has set this, and OnFrame would snap to the nearest item instead of the tapped
    // one.
    _isMoving = false;
    snap()->SnapTo(*snap()->Nearest(_content->FromPixels(pointer.Position)));
}

void Carousel::OnEndDrag(const engine::Pointer& pointer) {
    _isPointerDown = false;
    const float top = CarouselTopSpeed * Pitch();
    SetVelocity(glm::vec2(std::clamp(unitsOf(pointer.Velocity) * float(engine::World::FixedStep), -top, top)));
}

void Carousel::OnScroll(float notches) {
    if (_isPointerDown || !snap()) return;
    _notches += notches;
    const int steps = int(_notches);
    if (steps == 0) return;
    // Three turns of 0.4 make 1.2: one step now, and 0.2 stays for later.
    _notches -= steps;
    _velocity = 0;
    _isMoving = false;
    const int count = int(_items.size());
    // While a snap runs, this counts from its target, so quick notches add up.
    const int from =
        int(std::ranges::find(_items, snap()->Destination(), &engine::Ref<engine::Rect>::Get) - _items.begin());
    snap()->SnapTo(*_items[((from + steps) % count + count) % count]);
}

void CarouselDrum::OnLateFrame(float) {
    const int axis = _carousel->Axis();
    const float pitch = _carousel->Pitch();
    for (const auto& item : _carousel->Items()) {
        const float position = item->AnchoredPosition()[axis];
        const float distance = std::abs(position) / pitch;
        engine::Placement look;
        // Only the difference to the real position: at 220 with a pitch of 110 the distance is 2,
        // and a curve value of 1.5 gives 165 - 220 = -55.
        look.Position[axis] = std::copysign(_distance(distance) * pitch, position) - position;
        look.Scale = glm::vec3(_scale(distance));
        look.Scale[axis] *= _flatness(distance);
        item->Owner().SetMotion(look);
        engine::CanvasGroup::In(item->Owner()).Alpha = _opacity(distance);
        if (distance >= 0.5f || item == _middle) continue;
        // The first item found has no predecessor and raises no event.
        if (std::exchange(_middle, item)) OnItemPassed();
    }
}
