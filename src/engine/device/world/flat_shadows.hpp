#pragma once
#include "meshes.hpp"

namespace engine {

// Shadows of moving things on the ground. They show no detail, and all of them take one call. Only for pictures with
// one sample a pixel: with more, the software renderer loses where two shadows of the same call overlap.
class FlatShadows {
public:
    void Draw(const Batch& batch, Pipeline& pipeline);

private:
    using Corners = std::vector<glm::vec4>;
    static std::vector<Corners> piecesOf(const ModelPart& part);

    std::unordered_map<const ModelPart*, std::vector<Corners>> _pieces;  // the shadow of each is convex
    GlVertexArray _layout;
    GlBuffer _corners, _indices;
};

}
