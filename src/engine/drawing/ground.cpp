#include "ground.hpp"

#include <algorithm>
#include <glm/geometric.hpp>
#include <optional>

namespace engine {

using glm::vec2, glm::vec3, glm::vec4;

static constexpr int LargeSquares = 4, SmallSquares = 16;  // along a side
static constexpr float Bank = 0.55f;                       // metres from the water at which the ground begins to sink

// Along a dry edge the ground is straight between the corners of the large squares, because the neighbour may have no
// other corners there.
static float heightAt(const Land& land, const Area& area, vec2 share) {
    const auto placeAt = [&](vec2 at) { return area.Min + area.Size() * at; };
    for (const int axis : {0, 1}) {
        const float along = glm::fract(share[axis] * LargeSquares);
        if (along == 0 || glm::fract(share[1 - axis]) != 0) continue;
        vec2 before = share, after = share;
        before[axis] -= along / LargeSquares;
        after[axis] += (1 - along) / LargeSquares;
        if (std::min(land.ToWater(placeAt(before)), land.ToWater(placeAt(after))) > Bank)
            return glm::mix(land.Height(placeAt(before)), land.Height(placeAt(after)), along);
    }
    return land.Height(placeAt(share));
}

// Metres that a patch reaches beyond its area. The corners of neighbours are rounded apart, and without this a hairline
// of the background shows between them.
static constexpr float Overlap = 0.01f;

GroundMesh::GroundMesh(const Land& wholeLand, const Area& area) {
    const Land land = wholeLand.Near(area);
    const bool isNearWater = land.ToWater(area.Middle()) < glm::length(area.Size()) / 2 + 1;
    const int squares = isNearWater ? SmallSquares : LargeSquares, row = squares + 1;

    std::vector<float> heights;
    for (int i = 0; i < row * row; ++i) {  // each corner at the height of the ground, then at that of the water
        const vec2 share = vec2(i % row, i / row) / float(squares), place = area.Min + area.Size() * share;
        const vec3 grass = glm::pow(land.Grass ? land.Grass(place) : vec3(0.55f, 0.75f, 0.28f), vec3(1.1f)) * 255.f;
        const vec2 outwards = glm::floor(share) + glm::ceil(share) - 1.f;  // 0 except for corners on the edge
        const vec2 offset = place - area.Middle() + outwards * Overlap;
        for (const float height : {heights.emplace_back(heightAt(land, area, share)), land.WaterLevel}) {
            MeshVertex& vertex = Vertices.emplace_back();
            Put(vertex, {offset.x, height, offset.y}, Vertices.size() % 2 ? land.Normal(place) : vec3(0, 1, 0));
            std::copy_n(&grass.x, 3, vertex.Colour);
            Box.Add({place.x, height, place.y});
        }
    }
    std::vector<std::uint32_t> water;
    for (int i = 0; i < squares * squares; ++i) {
        const int first = i / squares * row + i % squares;
        const auto [lowest, highest] =
            std::minmax({heights[first], heights[first + 1], heights[first + row], heights[first + row + 1]});
        for (const int corner : {0, row, 1, 1, row, row + 1}) {
            if (highest > land.WaterLevel - 0.05f) Indices.push_back(2 * (first + corner));
            if (lowest < land.WaterLevel) water.push_back(2 * (first + corner) + 1);
        }
    }
    DryIndices = Indices.size();
    Indices.insert(Indices.end(), water.begin(), water.end());
}

namespace {

// The outline where a thing touches the ground. Around it, the thing hides a part of the sky.
struct Foot {
    Land::Plot Outline;
    float Reach;  // metres after which a third of its darkness is left

    float Openness(vec2 place) const { return 1 - 0.62f * std::exp(-std::max(Outline.DistanceTo(place), 0.f) / Reach); }
    Area Darkened() const { return Outline.Around().Grown(5 * Reach); }
};

}

static std::optional<Foot> footOf(const Standing& thing, const Land& land) {
    const vec4 covered = thing.Look->Foot;
    const float scale = glm::length(vec3(thing.Place[0])), height = thing.Look->Height * scale;
    const bool isAloft = thing.Place[3].y > land.Height(FromAbove(thing.Place[3])) + 0.5f;
    if (covered.z < covered.x || height < 0.15f || isAloft) return {};
    const Area own{{covered.x, covered.y}, {covered.z, covered.w}};
    const vec2 centre = FromAbove(thing.Place * vec4(own.Middle().x, 0, own.Middle().y, 1));
    const vec2 half = own.Size() / 2.f * scale;
    const float turn = std::atan2(-thing.Place[0].z, thing.Place[0].x);
    return Foot{{centre, half, turn, std::min(half.x, half.y) / 2}, std::min(0.22f * height, 0.5f)};
}

Survey::Survey(const Land& wholeLand, const Area& area, const std::vector<const Standing*>& things) {
    const Land land = wholeLand.Near(area);
    const vec2 step = area.Size() / float(Side - 1);
    for (int i = 0; i < Side * Side; ++i) {
        const vec2 place = area.Min + step * vec2(i % Side, i / Side);
        Samples.push_back({-land.ToRoad(place), -land.ToPlot(place), 1, -land.ToWater(place)});
    }
    for (const Standing* thing : things) {
        const std::optional<Foot> foot = footOf(*thing, land);
        if (!foot) continue;
        const Area darkened = foot->Darkened();
        const glm::ivec2 first = glm::max(glm::ceil((darkened.Min - area.Min) / step), 0.f);
        const glm::ivec2 last = glm::min(glm::floor((darkened.Max - area.Min) / step), float(Side - 1));
        for (int y = first.y; y <= last.y; ++y)
            for (int x = first.x; x <= last.x; ++x)
                Samples[y * Side + x].Openness *= foot->Openness(area.Min + step * vec2(x, y));
    }
}

}
