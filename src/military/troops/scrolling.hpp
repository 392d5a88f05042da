#pragma once
// How the troop list and the card wheel are flicked, glide, and come to rest on a card. Speeds are in units a frame.
#include "engine/core/describe.hpp"
#include "engine/ui/pointers.hpp"

class BlockableService;

namespace SFL::MilitaryView {

class DragManager;

// Cards that are all placed by one value, which grows as they move along their axis.
class ScrolledCards : public engine::Component {
public:
    virtual float Offset() const = 0;
    virtual void SetOffset(float offset) = 0;
    virtual float RestingOffset() const = 0;  // the nearest one at which a card lies on the focus line
    virtual glm::vec2 Axis() const { return {0, 1}; }
    DESCRIBE(ScrolledCards, ())
};

// Brings the cards to their resting offset within a few frames.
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

// Moves the cards with the pointer, and lets them glide on after it. They stand still while a card is in hand.
class MilitaryTroopScrollViewDrag : public engine::Component, public engine::DragHandler, public engine::WheelHandler {
public:
    void Construct(BlockableService& blockables, const DragManager& drags);

    bool IsBlocked() const;  // by a tutorial
    void StopMoving();

    void OnBeginDrag(const engine::Pointer& pointer) override;
    void OnDrag(const engine::Pointer& pointer) override;
    void OnEndDrag(const engine::Pointer& pointer) override;

private:
    bool Catch() override;
    void OnScroll(float notches) override;
    void OnFrame(float) override;
    bool mayMove() const;
    float inUnits(glm::vec2 pixels) const;  // along the axis of the cards

    engine::Ref<ScrolledCards> _cards;
    engine::Ref<MilitaryTroopScrollViewLerpSnap> _lerpSnap;
    float _deteriation = 0.9f;
    float _stopTolerance = 0.01f;
    float _catchSpeed = 8;  // a press on faster cards only stops them
    float _speedPerNotch = 18;

    BlockableService* _blockables = nullptr;
    const DragManager* _drags = nullptr;
    float _velocity = 0;
    bool _isMoving = false;
    DESCRIBE(MilitaryTroopScrollViewDrag,
             (_cards, _lerpSnap, _deteriation, _stopTolerance, _catchSpeed, _speedPerNotch))
};

}
