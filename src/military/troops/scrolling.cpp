/*
 * Scrolls a ScrolledCards by changing its single offset. MilitaryTroopScrollViewDrag follows the
 * pointer, then glides with a velocity that shrinks in each frame; when the glide ends,
 * MilitaryTroopScrollViewLerpSnap eases the offset to the nearest resting place. Both write the
 * same offset, so a snap is stopped before the pointer or the mouse wheel takes over.
 */
#include "scrolling.hpp"

#include <glm/geometric.hpp>

#include "drag_and_drop.hpp"
#include "shell/conditions/blockables.hpp"

namespace SFL::MilitaryView {

void MilitaryTroopScrollViewLerpSnap::DoSnap() {
    StopSnap();
    if (_active) _snapping = Start(snap());
}

engine::Routine MilitaryTroopScrollViewLerpSnap::snap() {
    const float from = _cards->Offset();
    const float to = _cards->RestingOffset();
    if (from == to) co_return;
    // At speed 10, a way of 100 units takes 10 frames; a way of 20 would take 2 and is stretched
    // to 5.
    const int frames = std::max(int(std::ceil(std::abs(to - from) / _speed)), _minFrames);
    for (int frame = 1; frame <= frames; ++frame) {
        co_await engine::NextFrame();
        _cards->SetOffset(std::lerp(from, to, engine::Eased(engine::Ease::SineInOut, float(frame) / float(frames))));
    }
}

void MilitaryTroopScrollViewDrag::Construct(BlockableService& blockables, const DragManager& drags) {
    _blockables = &blockables;
    _drags = &drags;
}

bool MilitaryTroopScrollViewDrag::IsBlocked() const {
    return _blockables->IsBlockableIDBlocked(GlobalBlockableID::TroopsCarousel);
}

bool MilitaryTroopScrollViewDrag::mayMove() const { return !_drags->IsCardDragged() && !IsBlocked(); }

float MilitaryTroopScrollViewDrag::inUnits(glm::vec2 pixels) const {
    // The vertical scale serves both axes. At 2 pixels per unit, a movement of (30, 40) along (0,
    // 1) is 20 units.
    return glm::dot(pixels, _cards->Axis()) / engine::Rect::In(Owner()).ToPixels()[1].y;
}

void MilitaryTroopScrollViewDrag::StopMoving() {
    _velocity = 0;
    // Snaps only if the cards were gliding, so repeated calls do not restart a snap.
    if (std::exchange(_isMoving, false)) _lerpSnap->DoSnap();
}

bool MilitaryTroopScrollViewDrag::Catch() {
    // Read before StopMoving() sets the velocity to zero.
    const bool isFast = std::abs(_velocity) > _catchSpeed;
    StopMoving();
    return isFast;
}

void MilitaryTroopScrollViewDrag::OnBeginDrag(const engine::Pointer&) {
    StopMoving();
    // Has to come second, since StopMoving() may just have started a snap.
    _lerpSnap->StopSnap();
}

void MilitaryTroopScrollViewDrag::OnDrag(const engine::Pointer& pointer) {
    if (mayMove()) _cards->SetOffset(_cards->Offset() + inUnits(pointer.Movement));
}

void MilitaryTroopScrollViewDrag::OnEndDrag(const engine::Pointer& pointer) {
    constexpr float FramesASecond = 60;
    _velocity = mayMove() ? inUnits(pointer.Velocity) / FramesASecond : 0;
    // Set even at zero velocity, so that the next frame calls StopMoving() and the cards snap.
    _isMoving = true;
}

void MilitaryTroopScrollViewDrag::OnScroll(float notches) {
    if (!mayMove()) return;
    _lerpSnap->StopSnap();
    // Notches add up. A single one, undisturbed, moves the cards by about 162 units in all: 16.2,
    // then 14.58, and so on.
    _velocity -= notches * _speedPerNotch;
    _isMoving = true;
}

void MilitaryTroopScrollViewDrag::OnFrame(float) {
    if (!_isMoving) return;
    if (std::abs(_velocity) <= _stopTolerance || !mayMove()) {
        StopMoving();
        return;
    }
    _velocity *= _deteriation;
    const float wanted = _cards->Offset() + _velocity;
    _cards->SetOffset(wanted);
    // The comparison is exact, so SetOffset() must keep a permitted offset unchanged, or the glide
    // ends at once.
    if (_cards->Offset() != wanted) StopMoving();  // the first or the last card is reached
}

}
