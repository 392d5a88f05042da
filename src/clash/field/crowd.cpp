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

void CrowdMember::FindRoom(const std::vector<const CrowdMember*>& others) {
    constexpr float fromMiddle = 0.65f;
    constexpr float nearby = 3;
    constexpr float worthChanging = 0.4f;  // in metres
    const bool isAlone = std::ranges::none_of(
        others, [this](const CrowdMember* other) { return std::abs(other->Advance - Advance) < nearby; });
    if (isAlone) {
        _room = {0, 0};
        return;
    }
    const float usual = _number % 2 ? fromMiddle : -fromMiddle;
    const float aside = _room.x == 0 ? usual : _room.x;
    const float behind = roomBehind(others, aside);
    const float behindThere = roomBehind(others, -aside);
    _room = behindThere + worthChanging < behind ? glm::vec2(-aside, behindThere) : glm::vec2(aside, behind);
}

float CrowdMember::roomBehind(const std::vector<const CrowdMember*>& others, float aside) const {
    constexpr float depthShare = 1.25f;  // a figure hides what is behind it, because the camera looks from above
    constexpr float maxSetback = 3.2f;
    std::vector<glm::vec2> taken;  // distances at which there is no room
    for (const CrowdMember* other : others) {
        if (other->_number >= _number) continue;
        const float distance = _radius + other->_radius;
        const float between = other->_room.x - aside;
        if (std::abs(between) >= distance) continue;
        const float depth = depthShare * std::sqrt(distance * distance - between * between);
        const float behind = other->_room.y + Advance - other->Advance;
        taken.emplace_back(behind - depth, behind + depth);
    }
    return std::min(FindFreePlace(std::move(taken)), maxSetback);
}

}
