#pragma once
#include "engine/drawing/ground.hpp"
#include "meshes.hpp"

namespace engine {

// The ground and the water of one patch. Grass, roads, shadows, stones and flowers are painted once into a picture.
class GroundPatch {
public:
    GroundPatch(const Area& area, const GroundMesh& mesh);

    const Bounds& Box() const { return _box; }
    int PictureSide() const { return _side; }  // pixels
    bool NeedsPaint() const { return !_unpainted.IsEmpty(); }
    void Spoil(const Area& area);  // the picture is out of date in this area

    // The view is that of the shadow map. The things are those that stand on the patch or shade it.
    void Paint(int side, const Stage& stage, const std::vector<const Standing*>& things, RenderView view,
               Pipeline& pipeline, ModelMeshes& models);
    void DrawGround(Pipeline& pipeline) const;
    void DrawWater(Pipeline& pipeline) const;

private:
    glm::mat4 fromAbove() const;
    void draw(Program program, Pipeline& pipeline) const;

    Area _area, _unpainted;
    Bounds _box;
    Mesh _mesh;
    std::uint32_t _dryIndices, _wetIndices;
    GlTexture _picture, _survey;
    int _side = 0;
};

}
