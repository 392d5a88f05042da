#include <algorithm>
#include <functional>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <optional>

#include "shapes.hpp"

namespace engine {

using glm::vec2, glm::vec3;

namespace {

// One side of a roof. Where it meets another side, the shingles of both are lifted alike. Everywhere else the edges of
// the shingles are closed.
struct Slope {
    std::function<vec3(float, float)> At;  // from left (-1) to right (1), from the ridge (0) to the eaves (1)
    vec3 Outwards;
    std::optional<vec3> LeftHip = {}, RightHip = {};
};

// The height of a roof, from the ridge (0) to the eaves (1).
struct Sag {
    float Height, Curve;
    float At(float down) const { return Height * (1 - down - Curve * std::sin(down * glm::pi<float>())); }
};

}

static vec3 upwards(const Slope& slope, const vec3& a, const vec3& b, const vec3& c, const vec3& d) {
    vec3 normal = NormalOf({a, b, c, d});
    if (glm::length(normal) < 1e-6f) normal = NormalOf({a, c, d});
    return glm::normalize(glm::dot(normal, slope.Outwards) < 0 ? -normal : normal);
}

static float shadeOfShingle(ShapeRandom& random) {
    float shade = 0.97f + random.Between(-0.11f, 0.10f);
    if (random.Next() < 0.10f) shade += 0.14f;
    if (random.Next() < 0.08f) shade -= 0.10f;
    return shade;
}

// Shingles in overlapping rows, each a little different.
static void cover(Polygons& roof, const Slope& slope, const Shingles& shingles, ShapeRandom& random) {
    for (int row = 0; row < shingles.Rows; ++row) {
        const bool isOdd = row % 2;
        const float upper = float(row) / shingles.Rows, lower = float(row + 1) / shingles.Rows;
        const float lift = shingles.Lift * (isOdd ? 1.15f : 0.9f), shift = isOdd ? 0.5f : 0;
        const vec3 eaves = slope.At(1, lower) - slope.At(-1, lower);
        const int columns = std::max(1, int(glm::length(eaves) / shingles.Width + 0.5f));
        int lastColour = -1;
        for (int column = 0; column < columns; ++column) {
            const float left = std::max(0.f, column - shift) / columns * 2 - 1;
            const float right = (column == columns - 1 ? 1.f : (column + 1 - shift) / columns) * 2 - 1;
            const vec3 a = slope.At(left, upper), b = slope.At(right, upper);
            const vec3 c = slope.At(right, lower), d = slope.At(left, lower);
            const vec3 up = upwards(slope, a, b, c, d);
            const float shade = shadeOfShingle(random);
            const float longer = 1 + shingles.Lift / glm::length(c + d - a - b) * 2 * random.Between(-0.1f, 0.7f);
            int colour = random.Next() * shingles.Colours;
            if (shingles.Colours > 1 && colour == lastColour) colour = (colour + 1) % shingles.Colours;
            lastColour = colour;

            const auto lifted = [&](const vec3& from, const vec3& to, bool isAtHip, const std::optional<vec3>& hip) {
                return isAtHip && hip ? to + *hip * lift : from + (to + up * lift - from) * longer;
            };
            const bool isLeft = left < -0.99f, isRight = right > 0.99f;
            const vec3 highC = lifted(b, c, isRight, slope.RightHip), highD = lifted(a, d, isLeft, slope.LeftHip);
            const vec3 thickness = up * (lift + shingles.Lift * 0.3f);
            const std::size_t first = roof.size();
            Add(roof, {a, b, highC, highD}, up, shade);
            Add(roof, {highD, highC, highC - thickness, highD - thickness}, c - b + d - a, shade * 0.8f);
            if (isRight && !slope.RightHip) Add(roof, {b, highC, c}, eaves, shade * 0.85f);
            if (isLeft && !slope.LeftHip) Add(roof, {a, highD, d}, -eaves, shade * 0.85f);
            for (std::size_t i = first; i < roof.size(); ++i) roof[i].Shingle = colour;
        }
    }
}

// The roof reaches beyond the walls below; its surface passes a little above their upper edge.
namespace {
struct RoofForm {
    float HalfLength, HalfDepth, Thickness;
    Sag Line;
    float WallAt;  // where the wall stands, from the ridge (0) to the eaves (1)

    RoofForm(const vec3& size, const Shingles& shingles, float thickness)
        : HalfLength(size.x / 2 + shingles.Overhang),
          HalfDepth(size.z / 2 + shingles.Overhang),
          Thickness(thickness),
          Line{size.y * HalfDepth / (size.z / 2), shingles.Curve},
          WallAt(size.z / 2 / HalfDepth) {}
    float Height(float down) const { return Line.At(down) + Thickness + 0.04f - Line.At(WallAt); }
};
}

Polygons Gables(const vec3& size, const Shingles& shingles, float thickness) {
    const RoofForm form(size, shingles, thickness);
    std::vector<vec2> outline{{size.z / 2, -0.03f}, {-size.z / 2, -0.03f}};
    for (float step : {-0.5f, -0.25f, 0.f, 0.25f, 0.5f})
        outline.emplace_back(step * size.z, form.Height(std::abs(step * size.z) / form.HalfDepth) - thickness * 0.7f);
    Polygons gables = Extrusion(outline, size.x, 0);
    for (Polygon& polygon : gables)
        for (vec3& corner : polygon.Corners) corner = {corner.z, corner.y, -corner.x};
    return gables;
}

static void addBoards(Polygons& roof, const RoofForm& form, const Shingles& shingles) {
    const int pieces = shingles.Curve < 0.03f ? 1 : 3;
    for (int i = 0; i < pieces; ++i)
        for (float side : {-1.f, 1.f}) {
            const float upper = float(i) / pieces, lower = float(i + 1) / pieces;
            const auto point = [&](float x, float down, float deeper) {
                return vec3(x * form.HalfLength, form.Height(down) - deeper, side * down * form.HalfDepth);
            };
            const float under = form.Thickness;
            Add(roof,
                {point(-1, upper, under), point(1, upper, under), point(1, lower, under), point(-1, lower, under)},
                {0, -1, 0}, 0.8f, true);
            if (i == pieces - 1)
                Add(roof, {point(-1, 1, under), point(1, 1, under), point(1, 1, 0), point(-1, 1, 0)}, {0, 0, side},
                    0.9f, true);
            for (float x : {-1.f, 1.f}) {  // the boards along the edges of the gables
                const vec3 out(x * 0.05f, 0, 0), up(0, shingles.Lift * 0.6f, 0);
                const vec3 a = point(x, upper, under), b = point(x, lower, under);
                const vec3 c = point(x, upper, 0) + up, d = point(x, lower, 0) + up;
                Add(roof, {a + out, c + out, d + out, b + out}, {x, 0, 0}, 1, true);
                Add(roof, {c + out, d + out, d - out, c - out}, {0, 1, 0}, 1.08f, true);
                Add(roof, {c - out, d - out, d - out - up, c - out - up}, {-x, 0, 0}, 0.9f, true);
                Add(roof, {a + out, b + out, b - out, a - out}, {0, -1, 0}, 0.9f, true);
            }
        }
}

static void addRidge(Polygons& roof, const RoofForm& form, const Shingles& shingles, ShapeRandom& random) {
    const float length = 2 * form.HalfLength, lift = shingles.Lift;
    const int caps = std::max(1, int(length / (shingles.Width * 1.6f) + 0.5f));
    const float step = (length - 0.04f) / caps;
    for (int i = 0; i < caps; ++i) {
        const float left = -form.HalfLength + 0.02f + step * i, right = left + step;
        const float high = form.Height(0) + lift * (1.4f + i % 2 * 0.35f);
        const float low = high - lift * 2.56f, z = lift * 3.04f;
        const float shade = 1 + random.Between(-0.08f, 0.1f);
        for (float side : {-1.f, 1.f})
            Add(roof, {{left, high, 0}, {right, high, 0}, {right, low, z * side}, {left, low, z * side}}, {0, 1, side},
                shade * 1.06f);
        for (float x : {left, right})
            Add(roof, {{x, high, 0}, {x, low, z}, {x, low, -z}}, {x == left ? -1 : 1, 0, 0}, shade * 0.9f);
    }
}

Polygons Roof(const vec3& size, const Shingles& shingles, float thickness, ShapeRandom& random) {
    const RoofForm form(size, shingles, thickness);
    Polygons roof;
    for (float side : {-1.f, 1.f}) {
        const auto at = [&](float across, float down) {
            return vec3(across * form.HalfLength, form.Height(down), side * down * form.HalfDepth);
        };
        cover(roof, {at, {0, form.HalfDepth, side * form.Line.Height}}, shingles, random);
    }
    addBoards(roof, form, shingles);
    addRidge(roof, form, shingles, random);
    return roof;
}

Polygons Spire(float halfWidth, float height, int sides, const Shingles& shingles, ShapeRandom& random) {
    const float eaves = halfWidth + shingles.Overhang;
    const Sag line{height * eaves / halfWidth, shingles.Curve};
    const auto corner = [&](int i, float down) {
        const float angle = AngleOf(i + 0.5f, sides), radius = eaves / std::cos(AngleOf(0.5f, sides)) * down;
        return vec3(std::sin(angle) * radius, line.At(down) + 0.04f - line.At(halfWidth / eaves),
                    std::cos(angle) * radius);
    };
    const auto hip = [&](int i) {
        return (glm::normalize(corner(i, 1) * vec3(1, 0, 1)) + vec3(0, eaves / line.Height, 0)) * 1.1f;
    };
    Polygons spire;
    std::vector<vec3> base;
    for (int i = 0; i < sides; ++i) {
        const auto at = [&](float across, float down) {
            return glm::mix(corner(i, down), corner(i + 1, down), across * 0.5f + 0.5f);
        };
        cover(spire, {at, corner(i, 1) + corner(i + 1, 1) + vec3(0, 0.3f, 0), hip(i), hip(i + 1)}, shingles, random);
        base.push_back(corner(i, 1));
    }
    Add(spire, base, {0, -1, 0}, 0.7f);
    return spire;
}

}
