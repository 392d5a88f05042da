#pragma once
#include <cstdint>
#include <glm/vec3.hpp>

namespace engine {

// Numbers that look thrown and are the same every time for the same seed: for shapes and arrangements.
class Random {
public:
    explicit Random(std::uint32_t seed) : _state(seed) {}

    float Next() {  // 0 to 1, without 1
        _state = _state * 1664525u + 1013904223u;
        return (_state >> 8) / 16777216.f;
    }
    float Between(float min, float max) { return min + (max - min) * Next(); }
    const auto& Pick(const auto& list) { return list[int(Next() * list.size())]; }

private:
    std::uint32_t _state;
};

Random RandomAt(const glm::vec3& place);  // so that copies of one template differ by where they are

}
