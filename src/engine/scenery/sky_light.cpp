#include <algorithm>
#include <glm/geometric.hpp>
#include <numeric>

#include "baking.hpp"
#include "bounds.hpp"

namespace engine {

using glm::vec3;

// A tree of boxes around the triangles, to find quickly what a ray meets.
class SkyLight::Tree {
public:
    explicit Tree(const Triangles& triangles) {
        Bounds all;
        for (const Triangle& triangle : triangles)
            for (const vec3& corner : triangle.Corners) all.Add(corner);
        // Smaller faces are left out, since they darken nothing.
        const float tooSmall = glm::dot(all.Size(), all.Size()) * 4e-5f;
        for (const Triangle& t : triangles) {
            const vec3 a = t.Corners[1] - t.Corners[0], b = t.Corners[2] - t.Corners[0];
            if (t.Kind != Surface::Glow && glm::length(glm::cross(a, b)) >= tooSmall)
                _faces.push_back({t.Corners[0], a, b, t.Corners[0] + (a + b) / 3.f});
        }
        if (!_faces.empty()) split(0, _faces.size());
    }

    struct Hit {
        float Distance;
        bool IsBack;  // the ray met the inner side of a face
    };
    Hit Meet(const vec3& from, const vec3& direction, float reach) const {
        Hit hit{reach, false};
        const vec3 inverse = 1.f / direction;
        int open[64];
        int count = 0;
        if (!_boxes.empty()) open[count++] = 0;
        while (count) {
            const Box& box = _boxes[open[--count]];
            if (!box.isSplit) {
                for (int i = box.first; i < box.second; ++i) meet(_faces[i], from, direction, hit);
                continue;
            }
            int near = box.first, far = box.second;
            float toNear = enter(_boxes[near].bounds, from, inverse, hit.Distance);
            float toFar = enter(_boxes[far].bounds, from, inverse, hit.Distance);
            if (toFar < toNear) {
                std::swap(near, far);
                std::swap(toNear, toFar);
            }
            if (toFar < Never) open[count++] = far;
            if (toNear < Never) open[count++] = near;
        }
        return hit;
    }

private:
    static constexpr float Never = 1e9f;
    struct Face {
        vec3 corner, a, b, centre;
    };
    struct Box {
        Bounds bounds;
        bool isSplit;
        int first, second;  // if isSplit, the two boxes within; otherwise the first face, and the one after the last
    };

    int split(int first, int last) {
        Bounds bounds, centres;
        for (int i = first; i < last; ++i) {
            const Face& face = _faces[i];
            for (const vec3& corner : {face.corner, face.corner + face.a, face.corner + face.b}) bounds.Add(corner);
            centres.Add(face.centre);
        }
        const int self = _boxes.size();
        _boxes.push_back({bounds, false, first, last});
        if (last - first <= 4) return self;

        const vec3 size = centres.Size();
        const int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
        const int half = (first + last) / 2;
        std::nth_element(_faces.begin() + first, _faces.begin() + half, _faces.begin() + last,
                         [&](const Face& a, const Face& b) { return a.centre[axis] < b.centre[axis]; });
        const int left = split(first, half), right = split(half, last);
        _boxes[self] = {bounds, true, left, right};
        return self;
    }

    static float enter(const Bounds& box, const vec3& from, const vec3& inverse, float reach) {
        const vec3 a = (box.Min - from) * inverse, b = (box.Max - from) * inverse;
        const vec3 in = glm::min(a, b), out = glm::max(a, b);
        const float entry = std::max({in.x, in.y, in.z, 0.f});
        return entry <= std::min({out.x, out.y, out.z, reach}) ? entry : Never;
    }

    static void meet(const Face& face, const vec3& from, const vec3& direction, Hit& hit) {
        const vec3 h = glm::cross(direction, face.b), s = from - face.corner, r = glm::cross(s, face.a);
        const float k = 1 / glm::dot(face.a, h), u = glm::dot(s, h) * k, v = glm::dot(direction, r) * k;
        const float distance = glm::dot(face.b, r) * k;
        if (u >= 0 && v >= 0 && u + v <= 1 && distance > 1e-4f && distance < hit.Distance) hit = {distance, k < 0};
    }

    std::vector<Face> _faces;
    std::vector<Box> _boxes;
};

SkyLight::SkyLight(const Triangles& triangles, bool isOnGround)
    : _tree(std::make_unique<Tree>(triangles)), _isOnGround(isOnGround) {}
SkyLight::~SkyLight() = default;

SkyLight::Openness SkyLight::At(const vec3& place, const vec3& normal) const {
    constexpr int Rays = 28;
    constexpr float Reach = 1.6f;
    const vec3 aside = glm::normalize(glm::cross(normal, std::abs(normal.y) > 0.9f ? vec3(1, 0, 0) : vec3(0, 1, 0)));
    const vec3 across = glm::cross(normal, aside);
    float dark = 0;
    int backs = 0;
    for (int i = 0; i < Rays; ++i) {
        const float wide = (i + 0.5f) / Rays, angle = i * 2.399963f;
        const vec3 ray =
            (aside * std::cos(angle) + across * std::sin(angle)) * std::sqrt(wide) + normal * std::sqrt(1 - wide);
        const vec3 from = place + normal * 0.015f + ray * 0.01f;
        const Tree::Hit hit = _tree->Meet(from, ray, Reach);
        backs += hit.IsBack;
        const float toGround = _isOnGround && ray.y < 0 ? -from.y / ray.y : -1;
        if (toGround >= 0 && toGround < hit.Distance) dark += 0.55f * (1 - toGround / Reach);
        else if (hit.Distance < Reach) dark += 1 - hit.Distance / Reach * 0.8f;
    }
    return {1 - dark / Rays, backs > Rays / 2};
}

}
