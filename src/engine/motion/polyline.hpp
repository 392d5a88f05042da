#pragma once
#include <glm/vec3.hpp>
#include <vector>

namespace engine {

// A way through points, measured so that equal shares of it are equally long.
class Polyline {
public:
    enum class Kind { Straight, Smooth };  // Straight: lines between the points; Smooth: a curve through them
    Polyline(const std::vector<glm::vec3>& points, Kind kind);

    float Length() const { return _lengths.back(); }
    glm::vec3 At(float share) const;

private:
    void goTo(const glm::vec3& point);

    std::vector<glm::vec3> _points;
    std::vector<float> _lengths;  // metres from the start to each point
};

}
