#include "target.hpp"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/core/assign.hpp"

namespace engine {

static std::vector<GLint> samplesOffered(GLenum format) {
    GLint count = 0;
    glGetInternalformativ(GL_RENDERBUFFER, format, GL_NUM_SAMPLE_COUNTS, 1, &count);
    std::vector<GLint> samples(count);
    glGetInternalformativ(GL_RENDERBUFFER, format, GL_SAMPLES, count, samples.data());
    return samples;
}

// Virtual machines may offer fewer samples than wanted, or none. Colour and depth need the same number.
static int samplesUpTo(int wanted) {
    const std::vector<GLint> forColour = samplesOffered(GL_RGBA8), forDepth = samplesOffered(GL_DEPTH_COMPONENT24);
    for (int samples = wanted; samples > 1; --samples)
        if (std::ranges::count(forColour, samples) && std::ranges::count(forDepth, samples)) return samples;
    return 0;
}

static void attach(GlRenderbuffer& buffer, GLenum attachment, GLenum format, int samples, glm::ivec2 size) {
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, size.x, size.y);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
}

Target& Target::Sized(glm::ivec2 size) {
    size = glm::max(size, 1);
    if (!Assign(_size, size)) return *this;
    const int samples = _kind == Kind::Smooth ? samplesUpTo(4) : 0;
    Enter();
    if (_kind == Kind::Smooth) {
        attach(_samples, GL_COLOR_ATTACHMENT0, GL_RGBA8, samples, size);
    } else {
        _texture = MakeTexture(Slot::Source, GL_RGBA8, size);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture, 0);
    }
    if (_kind != Kind::Flat) attach(_depth, GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24, samples, size);
    RequireFramebuffer("the picture of the world");
    return *this;
}

static void enter(GLuint framebuffer, glm::ivec2 size) {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(0, 0, size.x, size.y);
}

void Target::Enter() const { enter(_framebuffer, _size); }
void EnterWindow(glm::ivec2 screen) { enter(0, screen); }

void LeaveToInterface() {
    for (const GLenum what : {GL_BLEND, GL_DEPTH_TEST, GL_CULL_FACE}) glDisable(what);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glBindVertexArray(0);
    glActiveTexture(GL_TEXTURE0);
}

static void copy(GLuint from, glm::ivec2 size, GLuint to, glm::ivec2 newSize, GLbitfield what) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    glBlitFramebuffer(0, 0, size.x, size.y, 0, 0, newSize.x, newSize.y, what, size == newSize ? GL_NEAREST : GL_LINEAR);
    enter(to, newSize);
}

void Target::CopyTo(Target& other, With what) const {
    const GLbitfield depth = what == With::Depth ? GL_DEPTH_BUFFER_BIT : 0;
    copy(_framebuffer, _size, other.Sized(_size)._framebuffer, _size, GL_COLOR_BUFFER_BIT | depth);
}

void Target::CopyToWindow(glm::ivec2 screen) const { copy(_framebuffer, _size, 0, screen, GL_COLOR_BUFFER_BIT); }

Cut::Cut(const Area& share, glm::ivec2 size) {
    const glm::ivec2 min = glm::floor(share.Min * glm::vec2(size));
    const glm::ivec2 extent = glm::max(glm::ivec2(glm::ceil(share.Max * glm::vec2(size))) - min, 0);
    glEnable(GL_SCISSOR_TEST);
    glScissor(min.x, min.y, extent.x, extent.y);
}

Cut::~Cut() { glDisable(GL_SCISSOR_TEST); }

Retouching::Retouching(unsigned attachment, unsigned texture, glm::ivec2 size, const Area& share) : _cut(share, size) {
    enter(_framebuffer, size);
    glFramebufferTexture2D(GL_FRAMEBUFFER, attachment, GL_TEXTURE_2D, texture, 0);
    RequireFramebuffer("a texture");
}

Retouching::~Retouching() { glBindFramebuffer(GL_FRAMEBUFFER, 0); }

}
