#pragma once
#include "engine/drawing/patches.hpp"
#include "ground_patch.hpp"
#include "shadow_map.hpp"

namespace engine {

// What the graphics card keeps of a stage from frame to frame: its ground, the things that stand on it, their shadows.
class StandingWorld {
public:
    StandingWorld(const Stage& stage, Pipeline& pipeline);

    const Patches& Layout() const { return _patches; }
    ModelMeshes& Models() { return _models; }

    // Call these two before each frame, with the size of its picture. They return true if the picture may change.
    bool Follow(const Stage& stage, glm::ivec2 picture);
    bool Paint(const Stage& stage, glm::ivec2 picture, bool cameraRests);

    void LendShadows(RenderView& view) const { _shadows.Lend(view); }
    void Draw(const Sight& sight);
    void DrawWater();

private:
    struct Patch {
        GroundPatch Ground;
        glm::vec3 Origin;
        int DetailedSide = 0;  // pixels along a side of a picture that shows all details of the patch
        bool IsMerged = false;
        Mesh Merged = {};
        std::vector<MergedThing> Things = {};
        Bounds Box = {};  // around the ground and the things
    };
    void outline(const Stage& stage, int patch);
    void mergeInView();
    void renewShadows(const Stage& stage, const std::vector<Area>& changed);
    void findInView(const Stage& stage, glm::ivec2 picture);
    int fullSide() const;
    int detailedSide(const Stage& stage, int patch) const;
    int usualSide(const Stage& stage, const Patch& patch) const;
    int sharpSide(const Stage& stage, glm::ivec2 picture, const Patch& patch) const;
    void paintOneOutOfView(const Stage& stage);
    void paint(const Stage& stage, int patch, int side);
    void drawThings(const Patch& patch, const Sight& sight);

    Pipeline& _pipeline;
    ModelMeshes _models;
    Patches _patches;
    ShadowMap _shadows;
    std::vector<Patch> _kept;  // in the order of the layout
    std::vector<int> _inView;  // the nearest first: what they hide need not be shaded
    std::optional<Facing> _facing;
    std::vector<Standing> _hidden;  // things that shake at the moment; they are drawn separately
};

}
