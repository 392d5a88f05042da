#pragma once
#include "meshes.hpp"

namespace engine {

// For each sunbeam, how high above the ground something stops it. The map lies on the land, at a smaller scale away
// from the origin. So one map serves every place and zoom of the camera, and a part of it can be drawn again.
class ShadowMap {
public:
    ShadowMap(const Area& land, float sharpWithin, float texelsInMetre);

    void Draw(const Area& area, const Batch& things, RenderView view, Pipeline& pipeline, ModelMeshes& models);
    void Lend(RenderView& view) const;  // sets the fields of the view through which shaders find this map

private:
    glm::vec2 squeezed(glm::vec2 place) const;

    float _sharpWithin;
    Area _squeezedLand;
    glm::ivec2 _size;
    GlTexture _texture;
};

}
