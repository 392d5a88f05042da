#pragma once
#include "engine/core/application.hpp"
#include "engine/core/describe.hpp"
#include "engine/ui/pointers.hpp"

// Tells of a finger or the mouse that swipes from anything beneath its node. What begins elsewhere, as a drag of the
// town does, is no swipe.
class SwipeDetector : public engine::Component, public engine::DragHandler {
public:
    enum class SwipeDirection { UP, DOWN, LEFT, RIGHT };

    void Construct(const engine::Screen& screen) { _screen = &screen; }
    engine::Event<SwipeDirection> OnSwipe;

private:
    void OnEndDrag(const engine::Pointer& pointer) override;

    float dragThreshold = 0.15f;  // of the screen's shorter side
    const engine::Screen* _screen = nullptr;
    DESCRIBE(SwipeDetector, (dragThreshold, OnSwipe))
};
