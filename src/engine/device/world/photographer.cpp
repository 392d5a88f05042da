#include "photographer.hpp"

#include <epoxy/gl.h>

#include <algorithm>

#include "shadow_map.hpp"
#include "target.hpp"

namespace engine {

using glm::ivec2, glm::vec4;

// The picture is drawn so many times wider and higher than the result, for smooth edges.
static constexpr int Factor = 2;

// The drawn picture has its lowest row first. Its alpha tells how much of the ground shines through.
static Pixels developed(const std::vector<std::uint8_t>& drawn, ivec2 size) {
    constexpr float OnlyShadow = 0.33f, Fading = 1 / 8.f;  // shadows fade in this share of the width before the edge
    Pixels picture{size.x, size.y};
    for (int y = size.y - 1; y >= 0; --y)
        for (int x = 0; x < size.x; ++x) {
            vec4 mean(0);
            for (int i = 0; i < Factor * Factor; ++i) {
                const std::uint8_t* pixel =
                    &drawn[((y * Factor + i / Factor) * size.x * Factor + x * Factor + i % Factor) * 4];
                mean += vec4(pixel[0], pixel[1], pixel[2], pixel[3]) / float(Factor * Factor);
            }
            const float opacity = 1 - mean.a / 255;
            const float toEdge = std::min({x, size.x - 1 - x, y, size.y - 1 - y}) / (size.x * Fading);
            for (int i = 0; i < 3; ++i) picture.Bytes.push_back(opacity > 0 ? std::min(mean[i] / opacity, 255.f) : 0);
            picture.Bytes.push_back(255 * opacity * (opacity < OnlyShadow ? std::min(toEdge, 1.f) : 1));
        }
    return picture;
}

Pixels DevicePhotographer::Take(const Portrait& portrait, ivec2 size) {
    Stage stage;
    const float shape = float(size.x) / size.y;
    const Bounds room = portrait.Arrange(stage, shape);
    const Prop& prop = stage.Props[0];
    Batch model, shadow;
    model.Add(prop, prop.Place, 0);
    const bool standsOnGround = room.Min.y > -0.5f;
    if (prop.Shape->CastsShadow && standsOnGround) shadow.Add(prop, LaidFlat(stage.ToSun, 0) * prop.Place, 0);

    ModelMeshes meshes(_pipeline);
    RenderView view(stage, stage.ToPicture(shape));
    const Area shade = ShadeOf(room, stage.ToSun).Grown(0.2f - std::min(room.Min.y, 0.f));
    const float shadowTexels = 4.f * std::max({size.x, size.y, 128});
    ShadowMap shadows(shade, stage.SharpShadows, std::min(shadowTexels, 2048.f) / glm::length(shade.Size()));
    shadows.Draw(shade, model, view, _pipeline, meshes);
    shadows.Lend(view);
    _pipeline.Set(view);

    Target smooth(Target::Kind::Smooth), flat(Target::Kind::Flat);
    smooth.Sized(size * Factor).Enter();
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    glEnable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glDisable(GL_DEPTH_TEST);
    glBlendColor(0, 0, 0, 0.4f);
    glBlendFuncSeparate(GL_CONSTANT_ALPHA, GL_ZERO, GL_ONE, GL_ZERO);
    meshes.Draw(Program::FigureShadow, shadow);
    glEnable(GL_DEPTH_TEST);
    glBlendFuncSeparate(GL_ONE, GL_ZERO, GL_ZERO, GL_ZERO);
    meshes.Draw(Program::Solid, model);
    smooth.CopyTo(flat, Target::With::Colour);

    std::vector<std::uint8_t> drawn(std::size_t(size.x) * size.y * Factor * Factor * 4);
    glReadPixels(0, 0, size.x * Factor, size.y * Factor, GL_RGBA, GL_UNSIGNED_BYTE, drawn.data());
    LeaveToInterface();
    return developed(drawn, size);
}

}
