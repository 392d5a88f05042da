#include "shadow_map.hpp"

#include <epoxy/gl.h>

#include "target.hpp"

namespace engine {

using glm::vec2;

static constexpr int LargestSide = 4096;

ShadowMap::ShadowMap(const Area& land, float sharpWithin, float texelsInMetre)
    : _sharpWithin(sharpWithin),
      _squeezedLand{squeezed(land.Min), squeezed(land.Max)},
      _size(glm::clamp(glm::ivec2(_squeezedLand.Size() * sharpWithin * texelsInMetre), 1, LargestSide)),
      _texture(MakeTexture(Slot::ShadowMap, GL_DEPTH_COMPONENT16, _size)) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
}

vec2 ShadowMap::squeezed(vec2 place) const { return place / glm::sqrt(place * place + _sharpWithin * _sharpWithin); }

void ShadowMap::Lend(RenderView& view) const {
    view.ShadowScale = 1.f / _squeezedLand.Size();
    view.ShadowShift = -_squeezedLand.Min * view.ShadowScale;
    view.SharpShadows.x = _sharpWithin;
    Bind(Slot::ShadowMap, _texture);
}

void ShadowMap::Draw(const Area& area, const Batch& things, RenderView view, Pipeline& pipeline, ModelMeshes& models) {
    Lend(view);
    pipeline.Set(view);
    Bind(Slot::ShadowMap, 0);
    const auto share = [&](vec2 place) { return squeezed(place) * view.ShadowScale + view.ShadowShift; };
    const Retouching retouching(GL_DEPTH_ATTACHMENT, _texture, _size, {share(area.Min), share(area.Max)});
    glEnable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 8);
    glClear(GL_DEPTH_BUFFER_BIT);
    models.Draw(Program::Shadow, things);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

}
