#include "shapes.hpp"

#include <algorithm>
#include <array>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <numeric>

namespace engine {

using glm::vec2, glm::vec3;

vec3 NormalOf(const std::vector<vec3>& corners) {
    vec3 normal(0);
    for (std::size_t i = 0; i < corners.size(); ++i)
        normal += glm::cross(corners[i] - corners[0], corners[(i + 1) % corners.size()] - corners[0]);
    return normal;
}

float AngleOf(float step, int steps) { return step * glm::two_pi<float>() / steps; }

float Scattered(const vec3& place) {
    return glm::fract(std::sin(glm::dot(glm::round(place * 50.f), vec3(12.9898f, 78.233f, 37.719f))) * 43758.5453f);
}

ShapeRandom RandomAt(const vec3& place) { return ShapeRandom(Scattered(place) * 1e9f); }

void Add(Polygons& polygons, std::vector<vec3> corners, const vec3& outwards, float shade, bool isTrim) {
    const vec3 normal = NormalOf(corners);
    if (glm::dot(normal, outwards) < 0) std::ranges::reverse(corners);
    if (glm::length(normal) > 1e-7f) polygons.push_back({std::move(corners), shade, isTrim});
}

Polygons Box(const vec3& size, float bevel) {
    Polygons box;
    const float x = size.x / 2, z = size.z / 2;
    bevel = std::min(bevel, std::min({x, size.y / 2, z}) * 0.8f);
    std::vector<vec3> foot, top;  // two points for each upright edge
    for (const auto& [i, k] : {std::pair{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}) {
        const vec3 alongX(i * (x - bevel), 0, k * z), alongZ(i * x, 0, k * (z - bevel));
        foot.push_back(i * k > 0 ? alongZ : alongX);
        foot.push_back(i * k > 0 ? alongX : alongZ);
        top.insert(top.end(), 2, vec3(i * (x - bevel), size.y, k * (z - bevel)));
    }
    const vec3 up(0, size.y - bevel, 0);
    for (int i = 0; i < 8; ++i) {
        const int next = (i + 1) % 8;
        const vec3 out = foot[i] + foot[next];
        Add(box, {foot[i], foot[next], foot[next] + up, foot[i] + up}, out);
        Add(box, {foot[i] + up, foot[next] + up, top[next], top[i]}, out + vec3(0, glm::length(out), 0));
    }
    Add(box, foot, {0, -1, 0});
    Add(box, top, {0, 1, 0});
    return box;
}

Polygons Lathe(const std::vector<vec2>& profile, int sides, bool hasStripes) {
    Polygons lathe;
    const auto point = [&](const vec2& p, int side) {
        const float angle = AngleOf(side + 0.5f, sides);
        return vec3(std::sin(angle) * p.x, p.y, std::cos(angle) * p.x);
    };
    for (std::size_t k = 0; k + 1 < profile.size(); ++k)
        for (int i = 0; i < sides; ++i) {
            const vec2 low = profile[k], high = profile[k + 1];
            std::vector<vec3> corners{point(low, i), point(low, i + 1), point(high, i + 1), point(high, i)};
            if (high.x < 1e-4f) corners.pop_back();
            if (low.x < 1e-4f) corners.erase(corners.begin() + 1);
            const vec3 sideways(std::sin(AngleOf(i + 1, sides)), 0, std::cos(AngleOf(i + 1, sides)));
            Add(lathe, corners, sideways * (high.y - low.y) - vec3(0, high.x - low.x, 0), 1, hasStripes && i % 2);
        }
    // A closed profile makes a ring, which has no ends to close.
    if (glm::distance(profile.front(), profile.back()) < 1e-4f) return lathe;
    for (const auto& [end, out] : {std::pair(profile.front(), -1), {profile.back(), 1}}) {
        std::vector<vec3> lid;
        for (int i = 0; i < sides; ++i) lid.push_back(point(end, i));
        Add(lathe, lid, {0, out, 0});
    }
    return lathe;
}

// An icosahedron at fineness 1. Each further step splits its triangles into four.
Polygons Ball(const vec3& radii, int fineness, float dents, float seed) {
    Polygons ball;
    const auto dented = [&](const vec3& p) {
        return p * radii * (1 + dents * (Scattered(p + seed) * 2 - 1)) + vec3(0, radii.y, 0);
    };
    const auto split = [&](const auto& self, vec3 a, vec3 b, vec3 c, int times) -> void {
        if (times < 2) return Add(ball, {dented(a), dented(b), dented(c)}, a + b + c);
        const vec3 ab = glm::normalize(a + b), bc = glm::normalize(b + c), ca = glm::normalize(c + a);
        self(self, a, ab, ca, times - 1);
        self(self, ab, b, bc, times - 1);
        self(self, ca, bc, c, times - 1);
        self(self, ab, bc, ca, times - 1);
    };
    std::vector<vec3> corners;  // the distance between neighbours is 2
    const float golden = 1.618034f;
    for (float a : {-1.f, 1.f})
        for (float b : {-golden, golden}) corners.insert(corners.end(), {{a, b, 0}, {0, a, b}, {b, 0, a}});
    const auto areNeighbours = [&](int i, int j) { return glm::distance(corners[i], corners[j]) < 2.1f; };
    for (int i = 0; i < 12; ++i)
        for (int j = 0; j < i; ++j)
            for (int k = 0; k < j; ++k)
                if (areNeighbours(i, j) && areNeighbours(j, k) && areNeighbours(k, i))
                    split(split, glm::normalize(corners[i]), glm::normalize(corners[j]), glm::normalize(corners[k]),
                          fineness);
    return ball;
}

Polygons Tube(const std::vector<vec3>& line, float firstRadius, float lastRadius, int sides) {
    const std::size_t last = line.size() - 1;
    std::vector<std::vector<vec3>> rings(line.size());
    vec3 side(0);
    for (std::size_t j = 0; j <= last; ++j) {
        const bool isEnd = j == 0 || j == last;
        const vec3 before = glm::normalize(j ? line[j] - line[j - 1] : line[1] - line[0]);
        const vec3 after = isEnd ? before : glm::normalize(line[j + 1] - line[j]);
        const vec3 along = glm::normalize(before + after);
        if (j == 0) side = glm::cross(along, std::abs(along.y) > 0.9f ? vec3(0, 0, 1) : vec3(0, 1, 0));
        side = glm::normalize(side - along * glm::dot(side, along));
        // Keeps the tube from getting thinner in a bend.
        const float wider = isEnd ? 1 : std::max(0.5f, glm::dot(before, along));
        const float radius =
            glm::mix(firstRadius, lastRadius, float(j) / last) / std::cos(AngleOf(0.5f, sides)) / wider;
        for (int i = 0; i < sides; ++i) {
            const float angle = AngleOf(i + 0.5f, sides);
            const vec3 out = side * std::cos(angle) + glm::cross(side, along) * std::sin(angle);
            rings[j].push_back(line[j] + out * radius);
        }
    }
    Polygons tube;
    for (std::size_t j = 0; j < last; ++j)
        for (int i = 0; i < sides; ++i) {
            const int next = (i + 1) % sides;
            Add(tube, {rings[j][i], rings[j][next], rings[j + 1][next], rings[j + 1][i]},
                rings[j][i] + rings[j][next] - line[j] * 2.f);
        }
    Add(tube, rings.front(), line[0] - line[1]);
    Add(tube, rings.back(), line[last] - line[last - 1]);
    return tube;
}

static float cross(const vec2& a, const vec2& b) { return a.x * b.y - a.y * b.x; }

// The outline, moved inwards.
static std::vector<vec2> inset(const std::vector<vec2>& outline, float by) {
    std::vector<vec2> inner;
    const std::size_t size = outline.size();
    for (std::size_t i = 0; i < size; ++i) {
        const vec2 before = glm::normalize(outline[i] - outline[(i + size - 1) % size]);
        const vec2 after = glm::normalize(outline[(i + 1) % size] - outline[i]);
        const vec2 a(-before.y, before.x), b(-after.y, after.x);
        inner.push_back(outline[i] + (a + b) / std::max(0.4f, 1 + glm::dot(a, b)) * by);
    }
    return inner;
}

// Divides the outline into triangles, by cutting off one corner after the other. Returns the indices of their corners.
static std::vector<std::array<std::size_t, 3>> triangulate(const std::vector<vec2>& outline) {
    std::vector<std::array<std::size_t, 3>> triangles;
    std::vector<std::size_t> left(outline.size());
    std::iota(left.begin(), left.end(), 0);
    for (std::size_t i = 0; left.size() > 2 && i < left.size();) {
        const std::array ear{left[(i + left.size() - 1) % left.size()], left[i], left[(i + 1) % left.size()]};
        const auto [a, b, c] = std::array{outline[ear[0]], outline[ear[1]], outline[ear[2]]};
        const auto isInside = [&](std::size_t other) {
            const vec2 p = outline[other];
            return p != a && p != b && p != c && cross(b - a, p - a) > 0 && cross(c - b, p - b) > 0 &&
                   cross(a - c, p - c) > 0;
        };
        if (cross(b - a, c - b) < -1e-9f || std::ranges::any_of(left, isInside)) {
            ++i;
            continue;
        }
        triangles.push_back(ear);
        left.erase(left.begin() + i);
        i = 0;
    }
    return triangles;
}

Polygons Extrusion(std::vector<vec2> outline, float thickness, float bevel) {
    float area = 0;
    for (std::size_t i = 0; i < outline.size(); ++i) area += cross(outline[i], outline[(i + 1) % outline.size()]);
    if (area < 0) std::ranges::reverse(outline);
    bevel = std::min(bevel, thickness * 0.45f);
    const std::vector<vec2> front = inset(outline, bevel);
    const float back = -thickness / 2, rim = thickness / 2 - bevel;

    Polygons body;
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const std::size_t next = (i + 1) % outline.size();
        const vec2 a = outline[i], b = outline[next], edge = b - a;
        Add(body, {vec3(a, back), vec3(b, back), vec3(b, rim), vec3(a, rim)}, vec3(edge.y, -edge.x, 0));
        Add(body, {vec3(a, rim), vec3(b, rim), vec3(front[next], -back), vec3(front[i], -back)},
            vec3(edge.y, -edge.x, glm::length(edge)));
    }
    for (const auto& [a, b, c] : triangulate(front)) {
        Add(body, {vec3(front[a], -back), vec3(front[b], -back), vec3(front[c], -back)}, {0, 0, 1});
        Add(body, {vec3(outline[a], back), vec3(outline[b], back), vec3(outline[c], back)}, {0, 0, -1});
    }
    return body;
}

Polygons Gear(float radius, float thickness, int teeth, float bevel) {
    std::vector<vec2> outline;
    for (int i = 0; i < teeth; ++i)
        for (const auto& [step, height] : {std::pair(-0.30f, 0.8f), {-0.18f, 1.f}, {0.18f, 1.f}, {0.30f, 0.8f}}) {
            const float angle = AngleOf(i + step, teeth);
            outline.push_back(vec2(std::cos(angle), std::sin(angle)) * radius * height);
        }
    return Extrusion(outline, thickness, bevel);
}

Polygons HalfTimbering(const vec3& size, int bays, float beam) {
    Polygons frame;
    for (int wall = 0; wall < 4; ++wall) {
        const bool isSide = wall % 2;
        const float half = (isSide ? size.z : size.x) / 2;
        const float out = (isSide ? size.x : size.z) / 2 + beam * 0.15f;
        const int fields = std::max(1, int(bays * half * 2 / std::max(size.x, size.z) + 0.5f));
        const float field = 2 * half / fields;
        const auto onWall = [&](const vec2& p) {
            const vec3 turned[] = {{p.x, p.y, out}, {out, p.y, -p.x}, {-p.x, p.y, -out}, {-out, p.y, p.x}};
            return turned[wall];
        };
        const auto add = [&](const vec2& from, const vec2& to, float thickness) {
            const float radius = beam / 2 * thickness;
            std::ranges::move(Tube({onWall(from), onWall(to)}, radius, radius, 4), std::back_inserter(frame));
        };
        const float low = beam / 2, high = size.y - low, brace = size.y * 0.45f;
        add({-half, low}, {half, low}, 1);
        add({-half, high}, {half, high}, 1);
        add({-half, 0}, {-half, size.y}, 1.25f);
        for (int i = 1; i < fields; ++i) add({-half + field * i, 0}, {-half + field * i, size.y}, 0.85f);
        if (fields == 1) continue;
        add({-half, brace}, {-half + field, size.y - beam}, 0.7f);
        add({half, brace}, {half - field, size.y - beam}, 0.7f);
    }
    return frame;
}

}
