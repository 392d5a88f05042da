#include "interface_renderer.hpp"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstddef>

namespace engine {

static constexpr const char* VertexShader = R"(
uniform vec2 toScreen;
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 onSheet;
layout(location = 2) in vec4 tint;
out vec2 texel;
out vec4 colour;
void main() {
    gl_Position = vec4(place * toScreen - 1.0, 0.0, 1.0);
    texel = onSheet;
    colour = tint;
})";

static constexpr const char* FragmentShader = R"(
precision mediump float;
uniform sampler2D sheet;
in highp vec2 texel;
in vec4 colour;
out vec4 pixel;
void main() { pixel = texture(sheet, texel) * colour; })";

InterfaceRenderer::InterfaceRenderer(Sheets& sheets)
    : _sheets(sheets), _program(MakeProgram("interface", VertexShader, FragmentShader)) {
    using Corner = Painter::Corner;
    glBindVertexArray(_layout);
    glBindBuffer(GL_ARRAY_BUFFER, _corners);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _order);
    const auto describe = [](int location, int count, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(location);
        glVertexAttribPointer(location, count, type, type == GL_UNSIGNED_BYTE, sizeof(Corner),
                              reinterpret_cast<void*>(offset));
    };
    describe(0, 2, GL_FLOAT, offsetof(Corner, Place));
    describe(1, 2, GL_FLOAT, offsetof(Corner, Sheet));
    describe(2, 4, GL_UNSIGNED_BYTE, offsetof(Corner, Tint));
    glBindVertexArray(0);
}

void InterfaceRenderer::Draw(const Painter& painter, glm::ivec2 screen) {
    fetchChanges();
    if (painter.Batches().empty()) return;
    glBindVertexArray(_layout);
    fillBuffers(painter);
    glUseProgram(_program);
    glUniform2f(glGetUniformLocation(_program, "toScreen"), 2.f / screen.x, 2.f / screen.y);
    glViewport(0, 0, screen.x, screen.y);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glActiveTexture(GL_TEXTURE0);
    for (const Painter::Batch& batch : painter.Batches()) {
        const glm::ivec4 clip = glm::round(batch.Clip);
        const bool isCut = clip != glm::ivec4(0, 0, screen);
        (isCut ? glEnable : glDisable)(GL_SCISSOR_TEST);
        if (isCut) glScissor(clip.x, clip.y, std::max(clip.z - clip.x, 0), std::max(clip.w - clip.y, 0));
        glBindTexture(GL_TEXTURE_2D, _textures.at(batch.Sheet).Name);
        glDrawElements(GL_TRIANGLES, batch.Count * 6, GL_UNSIGNED_INT,
                       reinterpret_cast<void*>(batch.First * 6 * sizeof(GLuint)));
    }
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_BLEND);
    glBindVertexArray(0);
}

void InterfaceRenderer::fetchChanges() {
    const std::vector<glm::ivec2>& sizes = _sheets.Sizes();
    _textures.resize(sizes.size());
    for (std::size_t i = 0; i < sizes.size(); ++i) {
        if (_textures[i].Size == sizes[i]) continue;
        _textures[i] = {{}, sizes[i]};
        glBindTexture(GL_TEXTURE_2D, _textures[i].Name);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, sizes[i].x, sizes[i].y);
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
        for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    }
    for (const auto& [sheet, at, picture] : _sheets.TakeChanges()) {
        glBindTexture(GL_TEXTURE_2D, _textures[sheet].Name);
        glTexSubImage2D(GL_TEXTURE_2D, 0, at.x, at.y, picture.Width, picture.Height, GL_RGBA, GL_UNSIGNED_BYTE,
                        picture.Bytes.data());
    }
}

void InterfaceRenderer::fillBuffers(const Painter& painter) {
    const auto& corners = painter.Corners();
    glBindBuffer(GL_ARRAY_BUFFER, _corners);
    glBufferData(GL_ARRAY_BUFFER, corners.size() * sizeof(corners[0]), corners.data(), GL_STREAM_DRAW);
    const std::size_t quads = corners.size() / 4;
    if (quads <= _orderedQuads) return;
    _orderedQuads = quads * 2;
    std::vector<GLuint> order;
    for (GLuint first = 0; first < _orderedQuads * 4; first += 4)
        for (const GLuint corner : {0, 1, 2, 0, 2, 3}) order.push_back(first + corner);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, order.size() * sizeof(GLuint), order.data(), GL_STATIC_DRAW);
}

}
