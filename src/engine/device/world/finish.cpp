#include "finish.hpp"

#include <epoxy/gl.h>

namespace engine {

void Finish::Draw(const Target& picture, glm::ivec2 screen, const Area& seen, Pipeline& pipeline) {
    constexpr int Smaller = 4;
    constexpr float GlowsAbove = 0.8f;
    // At light quality the colours are graded while drawing.
    if (pipeline.MadeFor().IsLight()) {
        const Cut cut(seen, screen);
        return picture.CopyToWindow(screen);
    }
    _bloom.Sized(picture.Size() / Smaller);
    _halfBlurred.Sized(_bloom.Size());
    glBindVertexArray(_noVertices);
    pipeline.Use(Program::Blur);
    blur(picture, _halfBlurred, {1, 0}, GlowsAbove, pipeline);
    blur(_halfBlurred, _bloom, {0, 1.5f}, 0, pipeline);
    blur(_bloom, _halfBlurred, {2.5f, 0}, 0, pipeline);
    blur(_halfBlurred, _bloom, {0, 2.5f}, 0, pipeline);

    const Cut cut(seen, screen);
    EnterWindow(screen);
    pipeline.Use(Program::Grade);
    Bind(Slot::Source, picture.Texture());
    Bind(Slot::Bloom, _bloom.Texture());
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void Finish::blur(const Target& from, const Target& to, glm::vec2 step, float darker, Pipeline& pipeline) {
    to.Enter();
    Bind(Slot::Source, from.Texture());
    pipeline.Set("blur", {step / glm::vec2(to.Size()), darker, 0});
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

}
