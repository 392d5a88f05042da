#pragma once
#include <glm/common.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace engine {

// The smallest upright box around some points.
struct Bounds {
    glm::vec3 Min{1e9f}, Max{-1e9f};

    void Add(const glm::vec3& point) {
        Min = glm::min(Min, point);
        Max = glm::max(Max, point);
    }
    void Add(const Bounds& other) {
        Min = glm::min(Min, other.Min);
        Max = glm::max(Max, other.Max);
    }
    glm::vec3 Size() const { return Max - Min; }
    glm::vec3 Corner(int number) const { return glm::mix(Min, Max, glm::bvec3(number & 1, number & 2, number & 4)); }
    Bounds Moved(const glm::mat4& by) const {
        Bounds moved;
        for (int corner = 0; corner < 8 && Min.x <= Max.x; ++corner) moved.Add(by * glm::vec4(Corner(corner), 1));
        return moved;
    }
};

// A rectangle of the land as it is seen from above: x and z.
struct Area {
    glm::vec2 Min{1e9f}, Max{-1e9f};

    void Add(const Area& other) {
        Min = glm::min(Min, other.Min);
        Max = glm::max(Max, other.Max);
    }
    glm::vec2 Size() const { return Max - Min; }
    glm::vec2 Middle() const { return (Min + Max) / 2.f; }
    bool IsEmpty() const { return Min.x > Max.x || Min.y > Max.y; }
    Area Grown(float by) const { return {Min - by, Max + by}; }
    Area Within(const Area& other) const { return {glm::max(Min, other.Min), glm::min(Max, other.Max)}; }
    bool Touches(const Area& other) const { return !Within(other).IsEmpty(); }
};

inline glm::vec2 FromAbove(const glm::vec3& place) { return {place.x, place.z}; }

}
