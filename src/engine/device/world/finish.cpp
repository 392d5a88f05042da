#include "finish.hpp"

#include <epoxy/gl.h>

namespace engine {

// OpenGL copies no picture into a window that has several samples for a pixel, and an alpha channel would get the
// picture's alpha, which is no opacity.
static bool canCopyToWindow() {
    GLint samples = 0, alphaBits = 0;
    glGetIntegerv(GL_SAMPLES, &samples);
    glGetIntegerv(GL_ALPHA_BITS, &alphaBits);
    return samples == 0 && alphaBits == 0;
}

void Finish::Draw(const Target& picture, glm::ivec2 screen, const Area& seen, Pipeline& pipeline) {
    const bool isLight = pipeline.MadeFor().IsLight();
    glBindVertexArray(_noVertices);
    if (!isLight) drawBloom(picture, pipeline);
    const Cut cut(seen, screen);
    EnterWindow(screen);
    if (isLight && canCopyToWindow()) return picture.CopyToWindow(screen);  // quicker than drawing
    pipeline.Use(Program::Grade);
    Bind(Slot::Source, picture.Texture());
    Bind(Slot::Bloom, _bloom.Texture());
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void Finish::drawBloom(const Target& picture, Pipeline& pipeline) {
    constexpr int Smaller = 4;
    constexpr float GlowsAbove = 0.8f;
    _bloom.Sized(picture.Size() / Smaller);
    _halfBlurred.Sized(_bloom.Size());
    pipeline.Use(Program::Blur);
    blur(picture, _halfBlurred, {1, 0}, GlowsAbove, pipeline);
    blur(_halfBlurred, _bloom, {0, 1.5f}, 0, pipeline);
    blur(_bloom, _halfBlurred, {2.5f, 0}, 0, pipeline);
    blur(_halfBlurred, _bloom, {0, 2.5f}, 0, pipeline);
}

void Finish::blur(const Target& from, const Target& to, glm::vec2 step, float darker, Pipeline& pipeline) {
    to.Enter();
    Bind(Slot::Source, from.Texture());
    pipeline.Set("blur", {step / glm::vec2(to.Size()), darker, 0});
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

}
