#pragma once
#include <cstdint>
#include <glm/vec3.hpp>

namespace engine {

// Random numbers for what is only seen or heard: shapes, arrangements, movements. One seed gives the same numbers every
// time. Rules draw from a RandomGenerator.
class ShapeRandom {
public:
    explicit ShapeRandom(std::uint32_t seed) : _state(seed) {}

    float Next() {  // 0 to 1, without 1
        _state = _state * 1664525u + 1013904223u;
        return (_state >> 8) / 16777216.f;
    }
    float Between(float min, float max) { return min + (max - min) * Next(); }
    const auto& Pick(const auto& list) { return list[int(Next() * list.size())]; }

private:
    std::uint32_t _state;
};

ShapeRandom RandomAt(const glm::vec3& place);  // seeded by the place, so that copies of one template differ

}
