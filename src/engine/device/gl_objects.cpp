#include "gl_objects.hpp"

#include <epoxy/gl.h>

#include <stdexcept>

namespace engine {

template <GlKind kind> GlObject<kind>::GlObject() {
    if constexpr (kind == GlKind::Buffer) glGenBuffers(1, &_name);
    if constexpr (kind == GlKind::VertexArray) glGenVertexArrays(1, &_name);
    if constexpr (kind == GlKind::Texture) glGenTextures(1, &_name);
    if constexpr (kind == GlKind::Renderbuffer) glGenRenderbuffers(1, &_name);
    if constexpr (kind == GlKind::Framebuffer) glGenFramebuffers(1, &_name);
    if constexpr (kind == GlKind::Program) _name = glCreateProgram();
}

template <GlKind kind> GlObject<kind>::~GlObject() {
    if (!_name) return;
    if constexpr (kind == GlKind::Buffer) glDeleteBuffers(1, &_name);
    if constexpr (kind == GlKind::VertexArray) glDeleteVertexArrays(1, &_name);
    if constexpr (kind == GlKind::Texture) glDeleteTextures(1, &_name);
    if constexpr (kind == GlKind::Renderbuffer) glDeleteRenderbuffers(1, &_name);
    if constexpr (kind == GlKind::Framebuffer) glDeleteFramebuffers(1, &_name);
    if constexpr (kind == GlKind::Program) glDeleteProgram(_name);
}

template class GlObject<GlKind::Buffer>;
template class GlObject<GlKind::VertexArray>;
template class GlObject<GlKind::Texture>;
template class GlObject<GlKind::Renderbuffer>;
template class GlObject<GlKind::Framebuffer>;
template class GlObject<GlKind::Program>;

static void attachShader(GLuint program, GLenum type, const std::string& name, const std::string& text) {
    const GLuint shader = glCreateShader(type);
    const char* parts[] = {"#version 300 es\n", text.c_str()};
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
    glDeleteShader(shader);  // OpenGL keeps it until it is detached
    GLint isFine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isFine);
    if (isFine) return;
    char reason[1000] = "";
    glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
    throw std::runtime_error("the graphics card cannot read the shader \"" + name + "\": " + reason);
}

GlProgram MakeProgram(const std::string& name, const std::string& vertexShader, const std::string& fragmentShader) {
    GlProgram program;
    attachShader(program, GL_VERTEX_SHADER, name, vertexShader);
    attachShader(program, GL_FRAGMENT_SHADER, name, fragmentShader);
    glLinkProgram(program);
    GLuint shaders[2];
    glGetAttachedShaders(program, 2, nullptr, shaders);
    for (const GLuint shader : shaders) glDetachShader(program, shader);  // gives their memory back
    GLint isFine = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isFine);
    if (isFine) return program;
    char reason[1000] = "";
    glGetProgramInfoLog(program, sizeof reason, nullptr, reason);
    throw std::runtime_error("the graphics card cannot use the shader \"" + name + "\": " + reason);
}

void RequireFramebuffer(const std::string& what) {
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error("the graphics card cannot draw into " + what);
}

void RequireNoGlError(const std::string& after) {
    if (const GLenum error = glGetError())
        throw std::runtime_error("the graphics card refused " + after + " (OpenGL error " + std::to_string(error) +
                                 ")");
}

}
