#include "polyline.hpp"

#include <algorithm>
#define GLM_ENABLE_EXPERIMENTAL
#include <glm/geometric.hpp>
#include <glm/gtx/spline.hpp>

namespace engine {

Polyline::Polyline(const std::vector<glm::vec3>& points, Kind kind) : _points{points.at(0)}, _lengths{0} {
    constexpr int Pieces = 16;  // straight pieces in the curve between two points
    const int last = int(points.size()) - 1;
    const auto point = [&](int i) { return points[std::clamp(i, 0, last)]; };
    for (int i = 0; i < last; ++i) {
        if (kind == Kind::Smooth)
            for (int piece = 1; piece < Pieces; ++piece)
                goTo(glm::catmullRom(point(i - 1), point(i), point(i + 1), point(i + 2), float(piece) / Pieces));
        goTo(point(i + 1));
    }
}

void Polyline::goTo(const glm::vec3& point) {
    _lengths.push_back(Length() + glm::distance(_points.back(), point));
    _points.push_back(point);
}

glm::vec3 Polyline::At(float share) const {
    const float length = std::clamp(share, 0.f, 1.f) * Length();
    const std::size_t next = std::ranges::lower_bound(_lengths, length) - _lengths.begin();
    if (next == 0) return _points[0];
    const float piece = (length - _lengths[next - 1]) / (_lengths[next] - _lengths[next - 1]);
    return glm::mix(_points[next - 1], _points[next], piece);
}

}
