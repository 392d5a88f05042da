#pragma once
#include "engine/core/application.hpp"
#include "engine/core/describe.hpp"
#include "engine/ui/pointers.hpp"

// Reports when a finger or the mouse swipes from an element beneath its node. A drag that begins elsewhere, for
// instance in the town, is ignored.
class SwipeDetector : public engine::Component, public engine::DragHandler {
public:
    enum class SwipeDirection { UP, DOWN, LEFT, RIGHT };

    void Construct(const engine::Screen& screen) { _screen = &screen; }
    engine::Event<SwipeDirection> OnSwipe;

private:
    void OnEndDrag(const engine::Pointer& pointer) override;

    float dragThreshold = 0.15f;  // share of the screen's shorter side
    const engine::Screen* _screen = nullptr;
    DESCRIBE(SwipeDetector, (dragThreshold, OnSwipe))
};
