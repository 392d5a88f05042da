#pragma once
#include "model_text.hpp"

namespace engine {

struct Triangle {
    glm::vec3 Corners[3], Normals[3], Colours[3];
    Surface Kind;
};
using Triangles = std::vector<Triangle>;

// The triangles of a model's body at one stage of its growth, and of its parts.
struct ModelShape {
    Triangles Body;
    std::map<std::string, Triangles> Parts;
};
ModelShape ShapeOf(const ModelText& model, int stage, const ModelTexts& texts);

}
