#include "land_areas.hpp"

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/spline.hpp>

#include "engine/core/container.hpp"

namespace engine {

using glm::vec2;

static float distanceToPolygon(const std::vector<vec2>& corners, vec2 place) {
    float squared = std::numeric_limits<float>::max();
    bool isInside = false;
    vec2 from = corners.back();
    for (const vec2 to : corners) {
        const vec2 along = to - from, offset = place - from;
        const float share = glm::clamp(glm::dot(offset, along) / std::max(glm::dot(along, along), 1e-9f), 0.f, 1.f);
        const vec2 away = offset - along * share;
        squared = std::min(squared, glm::dot(away, away));
        if ((from.y > place.y) != (to.y > place.y) && offset.x < along.x * offset.y / along.y) isInside = !isInside;
        from = to;
    }
    return isInside ? -std::sqrt(squared) : std::sqrt(squared);
}

std::function<float(vec2)> LandArea::distanceToOutline() const {
    constexpr int Pieces = 4;  // straight pieces in the outline between two points
    // Metres; farther out, the distance to the box around the outline is exact enough.
    constexpr float ExactWithin = 15;
    if (_points.size() < 3) throw std::range_error(Owner().Name + " needs at least three points");
    const glm::mat4 toWorld = Owner().ToWorld();
    const auto point = [&](std::size_t i) { return OnLand(toWorld, _points[i % _points.size()]); };
    std::vector<vec2> corners;
    vec2 min = point(0), max = min;
    for (std::size_t i = 0; i < _points.size(); ++i) {
        for (int piece = 0; piece < Pieces; ++piece) {
            corners.push_back(
                glm::catmullRom(point(i), point(i + 1), point(i + 2), point(i + 3), float(piece) / Pieces));
            min = glm::min(min, corners.back());
            max = glm::max(max, corners.back());
        }
    }
    return [corners, min, max](vec2 place) {
        const float toBox = glm::distance(place, glm::clamp(place, min, max));
        return toBox > ExactWithin ? toBox : distanceToPolygon(corners, place);
    };
}

void Sea::AddTo(Land& land) const {
    land.Shore = [shore = land.Shore, toSea = distanceToOutline()](vec2 place) {
        return shore ? std::min(shore(place), toSea(place)) : toSea(place);
    };
}

void Island::AddTo(Land& land) const {
    land.Shore = [shore = land.Shore, toIsland = distanceToOutline()](vec2 place) {
        return shore ? std::max(shore(place), -toIsland(place)) : -toIsland(place);
    };
}

void GroundTint::AddTo(Land& land) const {
    const glm::vec3 colour = Owner().Context().Get<ModelLibrary>().ColourOf(_colour.Name);
    land.Grass = [grass = land.Grass, toEdge = distanceToOutline(), colour,
                  blend = std::max(_blend, 0.01f)](vec2 place) {
        return glm::mix(colour, grass(place), glm::smoothstep(-blend, blend, toEdge(place)));
    };
}

void Mound::AddTo(Land& land) const {
    land.Hill = [hill = land.Hill, toFoot = distanceToOutline(), height = _height,
                 slope = std::max(_slope, 0.01f)](vec2 place) {
        return (hill ? hill(place) : 0) + height * glm::smoothstep(0.f, slope, -toFoot(place));
    };
}

}
