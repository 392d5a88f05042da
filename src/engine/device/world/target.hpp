#pragma once
#include "engine/scenery/bounds.hpp"
#include "pipeline.hpp"

namespace engine {

// A picture that is drawn into. It takes memory only once it is given a size.
class Target {
public:
    enum class Kind { Flat, Deep, Smooth };  // Deep: with depth; Smooth: with depth and samples, but no texture
    enum class With { Colour, Depth };       // Depth: colour and depth

    explicit Target(Kind kind) : _kind(kind) {}

    Target& Sized(glm::ivec2 size);  // a change of size loses the picture
    glm::ivec2 Size() const { return _size; }
    unsigned Texture() const { return _texture; }

    void Enter() const;                           // from now on, drawing goes here
    void CopyTo(Target& other, With what) const;  // drawing then goes to the other target
    void CopyToWindow(glm::ivec2 screen) const;

private:
    Kind _kind;
    glm::ivec2 _size{0};
    GlFramebuffer _framebuffer;
    GlTexture _texture;
    GlRenderbuffer _samples, _depth;
};

void EnterWindow(glm::ivec2 screen);
void LeaveToInterface();  // sets OpenGL up for the interface: drawing goes into the window, and all options are off

// While this object exists, drawing changes only a share (0 to 1) of the picture, which has this size.
class Cut {
public:
    Cut(const Area& share, glm::ivec2 size);
    ~Cut();
};

// While this object exists, drawing goes into a share (0 to 1) of a texture and leaves the rest as it is.
class Retouching {
public:
    Retouching(unsigned attachment, unsigned texture, glm::ivec2 size, const Area& share);
    ~Retouching();

private:
    Cut _cut;
    GlFramebuffer _framebuffer;
};

}
