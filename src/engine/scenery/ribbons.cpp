#include "ribbons.hpp"

#include <cmath>
#include <glm/geometric.hpp>

#include "engine/motion/polyline.hpp"

namespace engine {

void MeshView::AddTo(engine::Stage& stage) const {
    for (const int index : Mesh.Triangles)
        stage.Ribbons.push_back(
            {Mesh.Vertices.at(index), 0, Mesh.Colours.empty() ? Colour(1) : Mesh.Colours.at(index)});
}

void LineView::SetPoints(std::vector<glm::vec3> points) {
    _points = std::move(points);
    build();
}

void LineView::SetRepeatCount(int dashes) {
    _repeatCount = dashes;
    build();
}

void LineView::build() {
    // Share of the length. The direction is measured from this far before a place to this far behind it.
    constexpr float Nearby = 0.005f;
    _triangles.clear();
    if (_points.size() < 2 || _repeatCount < 1) return;
    const Polyline line(_points, Polyline::Kind::Straight);
    const auto corner = [&](float share, float across) {
        const glm::vec3 side = glm::cross(line.At(share + Nearby) - line.At(share - Nearby), glm::vec3(0, 1, 0));
        const glm::vec3 toEdge = side / std::max(glm::length(side), 1e-6f) * (Width / 2);
        return RibbonVertex{line.At(share) + toEdge * across, across, Colours(share)};
    };
    const float dashLength = (1 - Spacing) / _repeatCount;
    const int pieces = std::max(1, int(std::ceil(dashLength * (_points.size() - 1))));
    for (int dash = 0; dash < _repeatCount; ++dash) {
        for (int piece = 0; piece < pieces; ++piece) {
            const float from = (dash + Spacing / 2) / _repeatCount + dashLength * piece / pieces;
            const float to = from + dashLength / pieces;
            _triangles.insert(_triangles.end(), {corner(from, -1), corner(to, -1), corner(to, 1), corner(from, -1),
                                                 corner(to, 1), corner(from, 1)});
        }
    }
}

void LineView::AddTo(engine::Stage& stage) const {
    stage.Ribbons.insert(stage.Ribbons.end(), _triangles.begin(), _triangles.end());
}

}
