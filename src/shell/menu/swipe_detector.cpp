#include "swipe_detector.hpp"

void SwipeDetector::OnEndDrag(const engine::Pointer& pointer) {
    using enum SwipeDirection;
    const glm::vec2 way = pointer.Position - pointer.Start, length = glm::abs(way);
    if (std::max(length.x, length.y) <= dragThreshold * std::min(_screen->Size.x, _screen->Size.y)) return;
    if (length.x > length.y) OnSwipe(way.x > 0 ? RIGHT : LEFT);
    else OnSwipe(way.y > 0 ? UP : DOWN);
}
