#include "crowd.hpp"

#include <algorithm>

namespace SFL::Clashes {

float FindFreePlace(std::vector<glm::vec2> taken) {
    std::ranges::sort(taken, {}, [](glm::vec2 range) { return range.x; });
    float place = 0;
    for (const glm::vec2 range : taken)
        if (range.x < place && place < range.y) place = range.y;
    return place;
}

void CrowdMember::KeepBehind(const std::vector<const CrowdMember*>& others) {
    constexpr float depthShare = 1.25f;  // a figure hides what is behind it, because the camera looks from above
    constexpr float maxSetback = 3.2f;
    std::vector<glm::vec2> taken;  // setbacks at which there is no room
    for (const CrowdMember* other : others) {
        if (!other->isBefore(*this)) continue;
        const float distance = _radius + other->_radius;
        const float between = other->Place.x - Place.x;
        if (std::abs(between) >= distance) continue;
        const float depth = depthShare * std::sqrt(distance * distance - between * between);
        const float behind = other->_setback + Place.y - other->Place.y;
        taken.emplace_back(behind - depth, behind + depth);
    }
    _setback = std::min(FindFreePlace(std::move(taken)), maxSetback);
}

}
