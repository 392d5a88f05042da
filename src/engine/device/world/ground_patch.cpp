#include "ground_patch.hpp"

#include <epoxy/gl.h>

#include "engine/core/assign.hpp"
#include "target.hpp"

namespace engine {

using glm::mat4, glm::vec2, glm::vec4;

GroundPatch::GroundPatch(const Area& area, const GroundMesh& mesh)
    : _area(area),
      _unpainted(area),
      _box(mesh.Box),
      _mesh(mesh.Vertices, mesh.Indices),
      _dryIndices(mesh.DryIndices),
      _wetIndices(mesh.Indices.size() - mesh.DryIndices) {}

void GroundPatch::Spoil(const Area& area) {
    if (area.Touches(_area)) _unpainted.Add(area.Within(_area));
}

mat4 GroundPatch::fromAbove() const {
    const vec2 scale = 2.f / _area.Size(), shift = -_area.Middle() * scale;
    return {vec4(scale.x, 0, 0, 0), vec4(0, 0, 0.01f, 0), vec4(0, scale.y, 0, 0), vec4(shift, 0, 1)};
}

void GroundPatch::Paint(int side, const Stage& stage, const std::vector<const Standing*>& things, RenderView view,
                        Pipeline& pipeline, ModelMeshes& models) {
    if (Assign(_side, side)) {
        _picture = MakeTexture(Slot::GroundPicture, GL_RGBA8, {side, side}, Mipmaps::Some);
        _unpainted = _area;
    }
    Bind(Slot::GroundPicture, 0);
    const Survey survey(stage.Ground, _area, things);
    _survey = MakeTexture(Slot::Survey, GL_RGBA16F, glm::ivec2(Survey::Side));  // with 8 bits, edges become stairs
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, Survey::Side, Survey::Side, GL_RGBA, GL_FLOAT, survey.Samples.data());

    Batch lying;
    for (const Standing* thing : things)
        if (thing->LiesOnGround) lying.Add(*thing);
    view.ToPicture = fromAbove();
    view.Eye = (stage.Eye - stage.LookAt) * 1000.f;  // far away, so that the camera sees all patches from the same side
    pipeline.Set(view);
    {
        const Area share{(_unpainted.Min - _area.Min) / _area.Size(), (_unpainted.Max - _area.Min) / _area.Size()};
        const Retouching retouching(GL_COLOR_ATTACHMENT0, _picture, {side, side}, share);
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_CULL_FACE);
        draw(Program::Paint, pipeline);
        glEnable(GL_CULL_FACE);
        glFrontFace(GL_CW);  // the picture is mirrored
        models.Draw(Program::Lying, lying);
        glFrontFace(GL_CCW);
    }
    Bind(Slot::GroundPicture, _picture);
    glGenerateMipmap(GL_TEXTURE_2D);
    glFinish();  // a driver keeps for good the memory that a long queue of pictures has taken
    if (_wetIndices == 0) _survey = {};
    _unpainted = {};
}

void GroundPatch::DrawGround(Pipeline& pipeline) const {
    Bind(Slot::GroundPicture, _picture);
    draw(Program::Ground, pipeline);
}

void GroundPatch::DrawWater(Pipeline& pipeline) const {
    if (_wetIndices == 0) return;
    Bind(Slot::Survey, _survey);
    draw(Program::Water, pipeline);
}

void GroundPatch::draw(Program program, Pipeline& pipeline) const {
    pipeline.Use(program);
    pipeline.Set("area", {_area.Min, _area.Size()});
    _mesh.BindAt({_area.Middle().x, 0, _area.Middle().y});
    if (program == Program::Water) pipeline.Draw(_dryIndices, _wetIndices);
    else pipeline.Draw(0, _dryIndices);
}

}
