#pragma once
#include <string>
#include <utility>

namespace engine {

enum class GlKind { Buffer, VertexArray, Texture, Renderbuffer, Framebuffer, Program };

// An OpenGL object that is created and deleted with its owner. The window must be
// there all the while.
template <GlKind kind> class GlObject {
public:
    GlObject();
    GlObject(GlObject&& other) noexcept : _name(std::exchange(other._name, 0)) {}
    GlObject& operator=(GlObject&& other) noexcept {
        std::swap(_name, other._name);
        return *this;
    }
    ~GlObject();

    operator unsigned() const { return _name; }  // the number by which OpenGL knows it

private:
    unsigned _name = 0;
};

using GlBuffer = GlObject<GlKind::Buffer>;
using GlVertexArray = GlObject<GlKind::VertexArray>;
using GlTexture = GlObject<GlKind::Texture>;
using GlRenderbuffer = GlObject<GlKind::Renderbuffer>;
using GlFramebuffer = GlObject<GlKind::Framebuffer>;
using GlProgram = GlObject<GlKind::Program>;

// Both texts begin after the #version line. Throws the driver's message, with the name of the program, if a text is
// wrong.
GlProgram MakeProgram(const std::string& name, const std::string& vertexShader, const std::string& fragmentShader);

void RequireFramebuffer(const std::string& what);  // throws unless drawing into the bound framebuffer works
void RequireNoGlError(const std::string& after);

}
