#pragma once
// Scrolling of the troop list and the card wheel: cards follow the pointer, glide on, and stop where a card is in
// focus. Speeds are in units per frame.
#include "engine/core/describe.hpp"
#include "engine/ui/pointers.hpp"

class BlockableService;

namespace SFL::MilitaryView {

class DragManager;

// Base of the list and the wheel. A single offset determines the positions of all cards.
class ScrolledCards : public engine::Component {
public:
    virtual float Offset() const = 0;
    virtual void SetOffset(float offset) = 0;
    virtual float RestingOffset() const = 0;  // the nearest offset at which a card is in focus
    virtual glm::vec2 Axis() const { return {0, 1}; }
    DESCRIBE(ScrolledCards, ())
};

// Moves the cards to their resting offset within a few frames.
class MilitaryTroopScrollViewLerpSnap : public engine::Component {
public:
    void DoSnap();
    void StopSnap() { _snapping.Stop(); }

private:
    engine::Routine snap();

    engine::Ref<ScrolledCards> _cards;
    float _speed = 10;
    int _minFrames = 5;
    bool _active = true;
    engine::RoutineHandle _snapping;
    DESCRIBE(MilitaryTroopScrollViewLerpSnap, (_cards, _speed, _minFrames, _active))
};

// Moves the cards with the pointer or the mouse wheel, and lets them glide on. They cannot be scrolled while a card is
// dragged.
class MilitaryTroopScrollViewDrag : public engine::Component, public engine::DragHandler, public engine::WheelHandler {
public:
    void Construct(BlockableService& blockables, const DragManager& drags);

    bool IsBlocked() const;  // true while a tutorial prevents scrolling
    void StopMoving();

    void OnBeginDrag(const engine::Pointer& pointer) override;
    void OnDrag(const engine::Pointer& pointer) override;
    void OnEndDrag(const engine::Pointer& pointer) override;

private:
    bool Catch() override;
    void OnScroll(float notches) override;
    void OnFrame(float) override;
    bool mayMove() const;
    float inUnits(glm::vec2 pixels) const;  // converts a distance along the axis of the cards

    engine::Ref<ScrolledCards> _cards;
    engine::Ref<MilitaryTroopScrollViewLerpSnap> _lerpSnap;
    float _deteriation = 0.9f;
    float _stopTolerance = 0.01f;
    float _catchSpeed = 8;  // if the cards move faster, a press only stops them, and is not a tap
    float _speedPerNotch = 18;

    BlockableService* _blockables = nullptr;
    const DragManager* _drags = nullptr;
    float _velocity = 0;
    bool _isMoving = false;
    DESCRIBE(MilitaryTroopScrollViewDrag,
             (_cards, _lerpSnap, _deteriation, _stopTolerance, _catchSpeed, _speedPerNotch))
};

}
