#pragma once
#include "engine/ui/painter.hpp"
#include "engine/ui/sheets.hpp"
#include "gl_objects.hpp"

namespace engine {

// Draws the interface, as a painter has collected it, over the picture that is there already.
class InterfaceRenderer {
public:
    explicit InterfaceRenderer(Sheets& sheets);
    void Draw(const Painter& painter, glm::ivec2 screen);

private:
    struct Texture {
        GlTexture Name = {};
        glm::ivec2 Size{0};
    };
    void fetchChanges();
    void fillBuffers(const Painter& painter);

    Sheets& _sheets;
    GlProgram _program;
    GlVertexArray _layout;
    GlBuffer _corners, _order;
    std::size_t _orderedQuads = 0;
    std::vector<Texture> _textures;
};

}
