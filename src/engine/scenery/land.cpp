#include <algorithm>
#include <glm/geometric.hpp>

#include "stage.hpp"

namespace engine {

using glm::vec2, glm::vec3;

static constexpr float FarAway = 99;

static float toSegment(const vec2& place, const vec2& from, const vec2& to) {  // squared distance
    const vec2 along = to - from;
    const float share = glm::clamp(glm::dot(place - from, along) / glm::dot(along, along), 0.f, 1.f);
    const vec2 offset = place - from - along * share;
    return glm::dot(offset, offset);
}

// The smaller of two distances, rounded off where both are equal.
static float joined(float a, float b, float softness) {
    const float overlap = std::max(softness - std::abs(a - b), 0.f) / softness;
    return std::min(a, b) - overlap * overlap * softness * 0.25f;
}

static float toLines(const vec2& place, const std::vector<Land::Line>& lines, float softness) {
    float distance = FarAway;
    for (const Land::Line& line : lines) {
        float squared = FarAway * FarAway;
        for (std::size_t i = 0; i + 1 < line.Points.size(); ++i)
            squared = std::min(squared, toSegment(place, line.Points[i], line.Points[i + 1]));
        distance = joined(distance, std::sqrt(squared) - line.Width / 2, softness);
    }
    return distance;
}

float Land::ToRoad(vec2 place) const { return toLines(place, Roads, 0.8f); }

float Land::ToWater(vec2 place) const {
    const float river = toLines(place, Rivers, 1);
    return Shore ? joined(river, Shore(place), 1.5f) : river;
}

float Land::Plot::DistanceTo(vec2 place) const {
    const vec2 axis(std::cos(Turn), -std::sin(Turn)), offset = place - Centre;
    const vec2 turned(glm::dot(offset, axis), offset.y * axis.x - offset.x * axis.y);
    const vec2 outside = glm::abs(turned) - HalfSize + Corner;
    return glm::length(glm::max(outside, vec2(0))) + std::min(std::max(outside.x, outside.y), 0.f) - Corner;
}

Area Land::Plot::Around() const { return Area{Centre, Centre}.Grown(glm::length(HalfSize)); }

float Land::ToPlot(vec2 place) const {
    float distance = FarAway;
    for (const Plot& plot : Plots) distance = std::min(distance, plot.DistanceTo(place));
    return distance;
}

float Land::Height(vec2 place) const {
    constexpr float Depth = 1.1f;
    const float dry = Hill ? Hill(place) : 0;
    return glm::mix(dry, WaterLevel - Depth, glm::smoothstep(0.55f, -0.9f, ToWater(place)));
}

vec3 Land::Normal(vec2 place) const {
    constexpr float Step = 0.6f;
    const auto slope = [&](const vec2& step) { return Height(place - step) - Height(place + step); };
    return glm::normalize(vec3(slope({Step, 0}), 2 * Step, slope({0, Step})));
}

static std::vector<Land::Line> stretchesIn(const Area& area, const std::vector<Land::Line>& lines) {
    std::vector<Land::Line> stretches;
    for (const auto& [points, width] : lines) {
        std::size_t first = points.size(), last = 0;
        for (std::size_t i = 1; i < points.size(); ++i) {
            const Area around{glm::min(points[i - 1], points[i]), glm::max(points[i - 1], points[i])};
            if (!around.Grown(width / 2).Touches(area)) continue;
            first = std::min(first, i - 1);
            last = i;
        }
        if (first < last) stretches.push_back({{points.begin() + first, points.begin() + last + 1}, width});
    }
    return stretches;
}

Land Land::Near(const Area& area) const {
    const Area reach = area.Grown(3);  // metres; the effect of banks, rounded corners and slopes ends before that
    Land near{area.Min, area.Max, stretchesIn(reach, Roads), stretchesIn(reach, Rivers), Plots, WaterLevel, Shore,
              Hill,     Grass};
    std::erase_if(near.Plots, [&](const Plot& plot) { return !plot.Around().Touches(reach); });
    return near;
}

}
