#pragma once
#include "engine/scenery/stage.hpp"

namespace engine {

// The part of a prop that stands still. It is merged with its neighbours, and its shadow is kept.
struct Standing {
    explicit Standing(const Prop& prop);

    const Model* Shape;
    const ModelLook* Look;
    glm::mat4 Place;
    glm::vec3 Tint;
    bool HasMovingParts;  // if true, this holds only the body, and the moving parts are drawn separately
    bool LiesOnGround;

    std::vector<glm::mat4> StillParts() const;  // their places in the world, the body first
    Area Shade(const glm::vec3& toSun) const;   // where the ground looks different because of it
    bool operator==(const Standing&) const = default;
};

Area ShadeOf(const Bounds& box, const glm::vec3& toSun);  // the ground beneath a box and beneath its shadow

// The directions from which the camera sees things. It moves and zooms, but never turns, so the backs of things need
// not be drawn.
struct Facing {
    int Turn = 0;    // degrees around the upright axis, 0 from the front
    int Spread = 0;  // degrees to each side of Turn

    static Facing Of(const Viewpoint& view, float widthToHeight);
    std::uint16_t SidesOf(const glm::mat4& place) const;  // as in ModelPart::SeenFrom
    // Whether meshes that were made for this facing have no holes when they are seen from the other one.
    bool Serves(Facing other) const;
};

// A mesh that is larger than a model, around a place of the land.
struct PatchMesh {
    static constexpr float Unit = 2 * MeshVertex::Unit;

    std::vector<MeshVertex> Vertices;
    std::vector<std::uint32_t> Indices;

    static void Put(MeshVertex& vertex, const glm::vec3& offset, const glm::vec3& normal);
};

// The stretch of a merged mesh that shows one thing.
struct MergedThing {
    Standing What;
    Bounds Box = {};
    std::uint32_t First = 0, Count = 0;  // indices
};

// Puts the things into one mesh, from left to right, so that those in view lie side by side.
std::vector<MergedThing> Merge(std::vector<Standing> things, Facing facing, const glm::vec3& origin, PatchMesh& mesh);

}
