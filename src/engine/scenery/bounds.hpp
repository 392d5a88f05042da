#pragma once
#include <glm/common.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace engine {

// The smallest upright box around some points.
struct Bounds {
    glm::vec3 Least{1e9f}, Greatest{-1e9f};

    void Add(const glm::vec3& point) {
        Least = glm::min(Least, point);
        Greatest = glm::max(Greatest, point);
    }
    void Add(const Bounds& other) {
        Least = glm::min(Least, other.Least);
        Greatest = glm::max(Greatest, other.Greatest);
    }
    glm::vec3 Size() const { return Greatest - Least; }
    glm::vec3 Corner(int number) const {
        return glm::mix(Least, Greatest, glm::bvec3(number & 1, number & 2, number & 4));
    }
    Bounds Moved(const glm::mat4& by) const {
        Bounds moved;
        for (int corner = 0; corner < 8 && Least.x <= Greatest.x; ++corner)
            moved.Add(by * glm::vec4(Corner(corner), 1));
        return moved;
    }
};

// A rectangle of the land as it is seen from above: x and z.
struct Area {
    glm::vec2 Least{1e9f}, Greatest{-1e9f};

    void Add(const Area& other) {
        Least = glm::min(Least, other.Least);
        Greatest = glm::max(Greatest, other.Greatest);
    }
    glm::vec2 Size() const { return Greatest - Least; }
    glm::vec2 Middle() const { return (Least + Greatest) / 2.f; }
    bool IsEmpty() const { return Least.x > Greatest.x || Least.y > Greatest.y; }
    Area Grown(float by) const { return {Least - by, Greatest + by}; }
    Area Within(const Area& other) const { return {glm::max(Least, other.Least), glm::min(Greatest, other.Greatest)}; }
    bool Touches(const Area& other) const { return !Within(other).IsEmpty(); }
};

inline glm::vec2 FromAbove(const glm::vec3& place) { return {place.x, place.z}; }

}
