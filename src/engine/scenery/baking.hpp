#pragma once
#include <memory>

#include "modelling.hpp"

namespace engine {

// From where the game's camera can see a part: one that stays upright only from above, one that turns over from
// everywhere.
enum class Seen { FromAbove, FromEverywhere };

// For each triangle, the sides, of 16, from which it is visible.
std::vector<std::uint16_t> SidesThatSee(const Triangles& triangles, Seen seen);

// Tells how much of the sky is seen from a place on the triangles: 1 is all of it.
class SkyLight {
public:
    SkyLight(const Triangles& triangles, bool isOnGround);
    ~SkyLight();

    struct Openness {
        float Share;
        bool IsInside;  // the place is inside another solid, where nobody sees it
    };
    Openness At(const glm::vec3& place, const glm::vec3& normal) const;

private:
    class Tree;
    std::unique_ptr<Tree> _tree;
    bool _isOnGround;
};

// Fills the mesh of the part. Triangles that are never visible are left out, and the vertices store the light from the
// sky.
void Bake(const Triangles& triangles, Seen seen, bool isOnGround, ModelPart& part);

}
