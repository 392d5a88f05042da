/*
 * Makes a scroll view behave like an endless wheel that can settle on an item. ScrollTo turns an
 * item into a scroll position, which is set at once or kept as a target that OnLateFrame
 * approaches. OnLateFrame also compares the position with that of the last frame: any difference
 * counts as movement from outside and cancels the target, so the wheel's own movements must update
 * _lastPosition.
 */
#include "wheel_picker.hpp"

#include <cmath>

void WheelPickerMotion::OnCreated() {
    // Five rows give 0.1, so the selection spans 0.4 to 0.6, the middle row.
    const float half = 0.5f / DisplayRows();
    selection->SetAnchorMin({0, 0.5f - half});
    selection->SetAnchorMax({1, 0.5f + half});
    selection->SetPivot({0.5f, 0.5f});
    selection->SetOffsets({0, 0}, {0, 0});
}

void WheelPickerMotion::SetItemCount(int count) {
    _itemCount = count;
    _target.reset();
}

float WheelPickerMotion::RowHeight() const {
    engine::Rect& window = engine::Rect::In(Owner());
    window.LayOutNow();
    return window.Size().y / DisplayRows();
}

static int wheelIndexAt(float position, int count) {
    if (count == 0) return 0;
    const float height = 1.f / (count + 1);
    // With 4 items the height is 0.2: position 0.8 gives 0.5, cut to item 0, and 0.6 gives 1.5,
    // item 1. Position 0 gives 4, which is item 0 again.
    return (count + int((position - 1 + height / 2) / -height)) % count;
}

int WheelPickerMotion::ItemAt(float position) const { return wheelIndexAt(position, _itemCount); }

int WheelPickerMotion::ChildAt(float position) const {
    return wheelIndexAt(position, _itemCount == 0 ? 0 : _itemCount + 2 * (paddingRows + 1));
}

void WheelPickerMotion::ScrollTo(int item, bool animated) {
    if (_itemCount == 0) return;
    // Any integer is accepted: -1 of 5 items becomes 4.
    item = (item % _itemCount + _itemCount) % _itemCount;
    ScrollToPosition(1 - itemHeight() * (item + 1), animated);
}

void WheelPickerMotion::ScrollToPosition(float position, bool animated) {
    if (_itemCount == 0) return;
    scrollRect->Velocity = {0, 0};
    _needsSnap = false;
    _lastPosition = this->position();
    if (animated) _target = position;
    else setPosition(position);
}

// The position is taken by value, because approachTarget passes *_target, which the reset ends.
void WheelPickerMotion::setPosition(float position) {
    _target.reset();
    scrollRect->SetVerticalPosition(position);
    _lastPosition = this->position();
    OnSettled(CurrentItem());
}

void WheelPickerMotion::OnLateFrame(float seconds) {
    if (_itemCount == 0) return;
    // How far the scroll view has moved since the last frame by a finger, by gliding or by the mouse wheel.
    const float way = std::abs(position() - _lastPosition) / itemHeight() * RowHeight();
    if (way > 0.01f || scrollRect->IsDragged()) {
        _target.reset();
        _needsSnap = snap;
    }
    // Comes after the movement is measured, or the jump of a whole round would count as one.
    wrap();
    const bool isSlow = way < snapThreshold * seconds && std::abs(scrollRect->Velocity.y) < snapThreshold;
    if (_needsSnap && isSlow && !scrollRect->IsDragged()) ScrollTo(CurrentItem(), true);
    if (_target) approachTarget(seconds);
    _lastPosition = position();
}

void WheelPickerMotion::wrap() {
    const float edge = itemHeight() / 2;
    // With an item height of 0.2, a round is 0.8: position 0.95 becomes 0.15, and 0.05 becomes
    // 0.85.
    const float round = 1 - itemHeight();
    if (position() > 1 - edge) scrollRect->SetVerticalPosition(position() - round);
    else if (position() < edge) scrollRect->SetVerticalPosition(position() + round);
}

void WheelPickerMotion::approachTarget(float seconds) {
    if (std::abs(position() - *_target) <= autoScrollThreshold) return setPosition(*_target);
    // The limit of 1 keeps a long frame from overshooting the target.
    scrollRect->SetVerticalPosition(std::lerp(position(), *_target, std::min(seconds * 0.5f * autoScrollSpeed, 1.f)));
}
