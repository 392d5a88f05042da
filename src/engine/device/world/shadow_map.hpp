#pragma once
#include "meshes.hpp"

namespace engine {

// For each sunbeam, how high above the ground it is stopped. It lies on the land like a map, drawn at a smaller scale
// away from the origin; so one serves every place and zoom of the camera, and a piece of it can be drawn anew.
class ShadowMap {
public:
    ShadowMap(const Area& land, float sharpWithin, float texelsInMetre);

    void Draw(const Area& area, const Batch& things, RenderView view, Pipeline& pipeline, ModelMeshes& models);
    void Lend(RenderView& view) const;  // to what is drawn next

private:
    glm::vec2 squeezed(glm::vec2 place) const;

    float _sharpWithin;
    Area _squeezedLand;
    glm::ivec2 _size;
    GlTexture _texture;
};

}
