#include "baking.hpp"

#include <cstring>
#include <glm/common.hpp>
#include <glm/exponential.hpp>
#include <unordered_map>

namespace engine {

using glm::vec2, glm::vec3;

// Vertices that are nearly equal have the same key, and are merged into one.
static std::string likeness(MeshVertex vertex) {
    for (int i = 0; i < 3; ++i) {
        vertex.Place[i] /= 2;
        vertex.Normal[i] /= 4;
    }
    return {reinterpret_cast<const char*>(&vertex), sizeof vertex};
}

static MeshVertex vertexOf(const Triangle& triangle, int corner) {
    MeshVertex vertex{};
    const vec3 place = triangle.Corners[corner] / MeshVertex::Unit;
    const vec3 colour = glm::pow(triangle.Colours[corner], vec3(1.1f));
    for (int i = 0; i < 3; ++i) {
        vertex.Place[i] = std::round(place[i]);
        vertex.Normal[i] = triangle.Normals[corner][i] * 127;
        vertex.Colour[i] = colour[i] * 255 + 0.5f;
    }
    vertex.Normal[3] = std::int8_t(triangle.Kind);
    return vertex;
}

// Vertices inside another solid would be dark. They get the light of their neighbours instead.
static void lightInside(const std::vector<std::uint32_t>& indices, std::vector<SkyLight::Openness>& light) {
    for (int pass = 0; pass < 4; ++pass) {
        std::vector<vec2> sums(light.size(), vec2(0));
        for (std::size_t i = 0; i < indices.size(); ++i)
            for (std::size_t j = i / 3 * 3; j < i / 3 * 3 + 3; ++j)
                if (const auto& other = light[indices[j]]; !other.IsInside) sums[indices[i]] += vec2(other.Share, 1);
        for (std::size_t i = 0; i < light.size(); ++i)
            if (light[i].IsInside && sums[i].y > 0) light[i] = {sums[i].x / sums[i].y, false};
    }
}

void Bake(const Triangles& triangles, Seen seen, bool isOnGround, ModelPart& part) {
    const std::vector<std::uint16_t> sides = SidesThatSee(triangles, seen);
    const SkyLight sky(triangles, isOnGround);
    std::vector<SkyLight::Openness> light;
    std::unordered_map<std::string, std::uint32_t> known;
    for (std::size_t i = 0; i < triangles.size(); ++i) {
        if (!sides[i]) continue;
        const Triangle& triangle = triangles[i];
        part.SeenFrom.push_back(sides[i]);
        for (int corner = 0; corner < 3; ++corner) {
            MeshVertex vertex = vertexOf(triangle, corner);
            const auto [place, isNew] = known.try_emplace(likeness(vertex), part.Vertices.size());
            part.Indices.push_back(place->second);
            if (!isNew) continue;
            if (triangle.Kind == Surface::Leaf) vertex.Place[3] = std::max<int>(0, vertex.Place[1]);
            part.Vertices.push_back(vertex);
            light.push_back(sky.At(triangle.Corners[corner], triangle.Normals[corner]));
        }
    }
    lightInside(part.Indices, light);
    for (std::size_t i = 0; i < light.size(); ++i)
        part.Vertices[i].Colour[3] = glm::clamp(light[i].Share, 0.f, 1.f) * 255;
}

}
