#pragma once
#include <glm/common.hpp>
#include <glm/vec3.hpp>

namespace engine {

// The smallest upright box around some points.
struct Bounds {
    glm::vec3 Least{1e9f}, Greatest{-1e9f};

    void Add(const glm::vec3& point) {
        Least = glm::min(Least, point);
        Greatest = glm::max(Greatest, point);
    }
    glm::vec3 Size() const { return Greatest - Least; }
};

}
