#pragma once
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

namespace engine {

// Where something is, how it is turned and how large it is, seen from what it belongs to. The y axis points up.
struct Placement {
    glm::vec3 Position{0};
    glm::vec3 Turn{0};  // degrees around the axes; z first, then x, then y
    glm::vec3 Scale{1};

    glm::mat4 ToParent() const;
    static Placement Of(const glm::mat4& toParent);
    bool operator==(const Placement&) const = default;
};

}
