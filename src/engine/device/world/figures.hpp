#pragma once
#include "engine/drawing/patches.hpp"
#include "flat_shadows.hpp"

namespace engine {

// All that moves in a frame, in its poses: figures and their shadows, sails and gears, shaken buildings, effects.
class Figures {
public:
    Figures(const Stage& stage, const Patches& layout, const Sight& sight);

    void DrawSolid(const RenderView& view, Pipeline& pipeline, ModelMeshes& models, FlatShadows* shadows) const;
    void DrawMist(ModelMeshes& models) const { models.Draw(Program::Mist, _mist); }

private:
    struct Shaken {
        glm::mat4 Shake;
        Batch AtRest = {};
    };
    Batch _solid, _shadows, _mist;
    std::vector<Shaken> _shaken;
};

// The steam above chimneys, and the rings around what is selected.
class SmokeAndRings {
public:
    void Draw(const Stage& stage, Pipeline& pipeline);

private:
    void draw(const void* places, std::size_t count, int squaresOfEach);

    GlVertexArray _layout;
    GlBuffer _places;
};

// The lines and unlit meshes of a stage. They are seen from both sides.
class Ribbons {
public:
    void Draw(const Stage& stage, Pipeline& pipeline);

private:
    GlVertexArray _layout;
    GlBuffer _vertices;
};

}
