#include <algorithm>
#include <array>
#include <glm/gtc/matrix_transform.hpp>

#include "baking.hpp"
#include "bounds.hpp"

namespace engine {

using glm::mat3, glm::vec2, glm::vec3;

namespace {

constexpr int Sides = 16;

using Corners = std::array<vec3, 3>;

float doubleArea(const Corners& c) {  // positive if the front of the triangle is visible
    return (c[1].x - c[0].x) * (c[2].y - c[0].y) - (c[1].y - c[0].y) * (c[2].x - c[0].x);
}

// A small picture of the model, in which each pixel knows the triangle that is in front.
class DepthPicture {
public:
    DepthPicture(std::vector<Corners> triangles) : _triangles(std::move(triangles)) {
        Bounds bounds;
        for (const Corners& corners : _triangles)
            for (const vec3& corner : corners) bounds.Add(corner);
        _pixel = glm::clamp(std::max(bounds.Size().x, bounds.Size().y) / 250, 0.01f, 0.025f);
        _width = bounds.Size().x / _pixel + 3;
        _height = bounds.Size().y / _pixel + 3;
        _pixels.resize(_width * _height);
        for (Corners& corners : _triangles)
            for (vec3& corner : corners) corner = vec3((vec2(corner) - vec2(bounds.Min)) / _pixel + 1.f, corner.z);
        for (std::size_t i = 0; i < _triangles.size(); ++i) draw(i);
    }

    template <class Call> void ForEachVisible(const Call& call) const {
        for (const Pixel& pixel : _pixels)
            if (pixel.triangle >= 0) call(pixel.triangle);
        for (std::size_t i = 0; i < _triangles.size(); ++i)
            if (isVisibleSliver(_triangles[i])) call(i);
    }

private:
    struct Pixel {
        float depth = -1e9f;
        int triangle = -1;
    };

    void draw(int triangle) {
        const auto& [a, b, c] = _triangles[triangle];
        const float area = doubleArea(_triangles[triangle]);
        if (area < 1e-5f) return;
        const float alongX = ((b.z - a.z) * (c.y - a.y) - (c.z - a.z) * (b.y - a.y)) / area;
        const float alongY = ((c.z - a.z) * (b.x - a.x) - (b.z - a.z) * (c.x - a.x)) / area;
        const int last = std::max({a.y, b.y, c.y});
        for (int y = std::ceil(std::min({a.y, b.y, c.y})); y <= last; ++y) {
            float left = 0, right = _width - 1;
            for (const auto& [from, to] : {std::pair(&a, &b), {&b, &c}, {&c, &a}}) {
                const float x = from->x + (to->x - from->x) * (y - from->y) / (to->y - from->y);
                if (to->y < from->y) left = std::max(left, x);
                if (to->y > from->y) right = std::min(right, x);
            }
            for (int x = std::ceil(left); x <= right; ++x) {
                const float depth = a.z + alongX * (x - a.x) + alongY * (y - a.y);
                Pixel& pixel = _pixels[y * _width + x];
                if (depth >= pixel.depth) pixel = {depth, triangle};
            }
        }
    }

    // A narrow triangle may lie between the pixels. It counts as visible if its centre is.
    bool isVisibleSliver(const Corners& corners) const {
        const float area = doubleArea(corners);
        if (area < 1e-5f || area >= 3) return false;
        const vec3 centre = (corners[0] + corners[1] + corners[2]) / 3.f;
        return centre.z >= _pixels[int(centre.y + 0.5f) * _width + int(centre.x + 0.5f)].depth - _pixel;
    }

    std::vector<Corners> _triangles;
    float _pixel;
    int _width, _height;
    std::vector<Pixel> _pixels;
};

}

std::vector<std::uint16_t> SidesThatSee(const Triangles& triangles, Seen seen) {
    if (triangles.empty()) return {};  // a model may consist of parts alone, without a body
    std::vector<std::uint16_t> sides(triangles.size());
    const auto look = [&](int side, float pitch, std::uint16_t seenThen) {
        const float angle = glm::radians(side * 360.f / Sides), up = glm::radians(pitch);
        const vec3 towardsEye(std::sin(angle) * std::cos(up), std::sin(up), std::cos(angle) * std::cos(up));
        const vec3 right = glm::normalize(glm::cross(vec3(0, 1, 0), towardsEye));
        const mat3 view = glm::transpose(mat3(right, glm::cross(towardsEye, right), towardsEye));
        std::vector<Corners> turned;
        for (const Triangle& t : triangles)
            turned.push_back({view * t.Corners[0], view * t.Corners[1], view * t.Corners[2]});
        DepthPicture(std::move(turned)).ForEachVisible([&](int triangle) { sides[triangle] |= seenThen; });
    };
    // The game's steepest view is that of the map's lower edge, from 72 degrees above.
    for (int side = 0; side < Sides; ++side) {
        if (seen == Seen::FromAbove)
            for (float pitch : {30.f, 55.f, 72.f}) look(side, pitch, 1 << side);
        else if (side % 2 == 0)
            for (float pitch : {30.f, 55.f, -20.f, -60.f}) look(side, pitch, 0xFFFF);
    }
    return sides;
}

}
