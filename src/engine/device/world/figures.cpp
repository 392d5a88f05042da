#include "figures.hpp"

#include <epoxy/gl.h>

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

using glm::mat4, glm::vec3, glm::vec4;

// The space that the prop and its shadow can take in any pose.
static Bounds reachOf(const Prop& prop, const vec3& toSun) {
    Bounds box = prop.Shape->Looks[prop.Look].Extent.Moved(prop.Place);
    const float swing = glm::length(box.Size()) / 2;
    const Area shade = ShadeOf(box, toSun).Grown(swing);
    return {{shade.Min.x, std::min(box.Min.y, 0.f), shade.Min.y}, {shade.Max.x, box.Max.y + swing, shade.Max.y}};
}

static mat4 shadowOf(const Prop& prop, const Stage& stage) {
    // Metres by which the shadow is moved towards the camera. It looks the same there, but a low step does not hide it.
    constexpr float Lift = 0.5f;
    const vec3 foot = vec3(prop.Place[3]) - vec3(0, prop.Hover, 0);
    return glm::translate(mat4(1), glm::normalize(stage.Eye - foot) * Lift) * LaidFlat(stage.ToSun, foot.y) *
           prop.Place;
}

// As buildings are while they change their look. The ground may hide them then, and their shadow would show alone.
static bool isFlattened(const Prop& prop) {
    constexpr float Flat = 0.3f;  // height in relation to the width, both as shares of the model's
    return glm::length(prop.Place[1]) < Flat * glm::length(prop.Place[0]);
}

Figures::Figures(const Stage& stage, const Patches& layout, const Sight& sight) {
    using enum Batch::Parts;
    const auto show = [&](const Prop& prop, Batch::Parts parts) {
        (prop.Opacity < 1 ? _mist : _solid).Add(prop, prop.Place, stage.Seconds, parts);
    };
    const auto shade = [&](const Prop& prop, Batch::Parts parts) {
        if (prop.Shape->CastsShadow && prop.Opacity == 1 && !isFlattened(prop))
            _shadows.Add(prop, shadowOf(prop, stage), stage.Seconds, parts);
    };
    for (const auto& [props, parts] : {std::pair(&layout.WithMovingParts(), WithoutBody), {&layout.Figures(), All}})
        for (const Prop* prop : *props) {
            if (!sight.Sees(reachOf(*prop, stage.ToSun))) continue;
            show(*prop, parts);
            shade(*prop, parts);
        }
    for (const Prop& effect : stage.Effects) show(effect, All);
    for (const auto& [now, atRest] : layout.ShakenOnes()) {
        _shaken.emplace_back(now->Place * glm::inverse(atRest.Place)).AtRest.Add(*now, atRest.Place, stage.Seconds);
        if (atRest.HasMovingParts) shade(*now, WithoutBody);
    }
}

// Shadows darken by the alpha beneath them and set it to 0, as figures do, so that no place gets darker twice.
void Figures::DrawSolid(const RenderView& view, Pipeline& pipeline, ModelMeshes& models, FlatShadows* shadows) const {
    for (const auto& [shake, atRest] : _shaken) {  // lit as if at rest, so that it does not dip into its own shadow
        RenderView shaken = view;
        shaken.ToPicture *= shake;
        pipeline.Set(shaken);
        models.Draw(Program::Solid, atRest);
        pipeline.Set(view);
    }
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_ONE, GL_ZERO, GL_ZERO, GL_ZERO);
    models.Draw(Program::Solid, _solid);
    glDepthMask(false);
    glBlendFuncSeparate(GL_DST_ALPHA, GL_ONE_MINUS_DST_ALPHA, GL_ZERO, GL_ZERO);
    if (shadows) shadows->Draw(_shadows, pipeline);
    else models.Draw(Program::FigureShadow, _shadows);
    glDepthMask(true);
    glDisable(GL_BLEND);
}

void SmokeAndRings::Draw(const Stage& stage, Pipeline& pipeline) {
    static_assert(sizeof(Smoke) == sizeof(vec4));
    pipeline.Use(Program::Ring);
    draw(stage.Rings.data(), stage.Rings.size(), 1);
    pipeline.Use(Program::Puff);
    draw(stage.Chimneys.data(), stage.Chimneys.size(), Pipeline::PuffsOfChimney);
}

void SmokeAndRings::draw(const void* places, std::size_t count, int squaresOfEach) {
    if (count == 0) return;
    glBindVertexArray(_layout);
    glBindBuffer(GL_ARRAY_BUFFER, _places);
    glBufferData(GL_ARRAY_BUFFER, count * sizeof(vec4), places, GL_STREAM_DRAW);
    glEnableVertexAttribArray(0);
    glVertexAttribPointer(0, 4, GL_FLOAT, false, 0, nullptr);
    glVertexAttribDivisor(0, squaresOfEach);
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, count * squaresOfEach);
}

void Ribbons::Draw(const Stage& stage, Pipeline& pipeline) {
    static_assert(sizeof(RibbonVertex) == 2 * sizeof(vec4));
    if (stage.Ribbons.empty()) return;
    pipeline.Use(Program::Ribbon);
    glBindVertexArray(_layout);
    glBindBuffer(GL_ARRAY_BUFFER, _vertices);
    glBufferData(GL_ARRAY_BUFFER, stage.Ribbons.size() * sizeof(RibbonVertex), stage.Ribbons.data(), GL_STREAM_DRAW);
    for (const int input : {0, 1}) {
        glEnableVertexAttribArray(input);
        glVertexAttribPointer(input, 4, GL_FLOAT, false, sizeof(RibbonVertex),
                              reinterpret_cast<void*>(input * sizeof(vec4)));
    }
    glDisable(GL_CULL_FACE);
    glDrawArrays(GL_TRIANGLES, 0, stage.Ribbons.size());
    glEnable(GL_CULL_FACE);
}

}
