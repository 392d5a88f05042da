#pragma once
#include <memory>

#include "modelling.hpp"

namespace engine {

// How the game's camera can come to see something: what stands is seen from above, what turns from everywhere.
enum class Seen { FromAbove, FromEverywhere };

// For each triangle, from which of 16 sides it shows.
std::vector<std::uint16_t> SidesThatSee(const Triangles& triangles, Seen seen);

// For each of the three corners of the wanted triangles, how open to the sky it lies: 1 is wide open.
class SkyLight {
public:
    SkyLight(const Triangles& triangles, bool isOnGround);
    ~SkyLight();

    struct Openness {
        float Share;
        bool IsInside;  // within another solid, where nobody looks
    };
    Openness At(const glm::vec3& place, const glm::vec3& normal) const;

private:
    class Tree;
    std::unique_ptr<Tree> _tree;
    bool _isOnGround;
};

// Fills in the mesh: what never shows is left out, the light from the sky is kept in the vertices.
void Bake(const Triangles& triangles, Seen seen, bool isOnGround, ModelPart& part);

}
