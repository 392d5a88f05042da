#pragma once
#include "target.hpp"

namespace engine {

// Brings the picture of the world into the window, with a glow around what is bright and the colours of the game.
class Finish {
public:
    void Draw(const Target& picture, glm::ivec2 screen, const Area& seen, Pipeline& pipeline);

private:
    void drawBloom(const Target& picture, Pipeline& pipeline);
    void blur(const Target& from, const Target& to, glm::vec2 step, float darker, Pipeline& pipeline);

    Target _bloom{Target::Kind::Flat}, _halfBlurred{Target::Kind::Flat};
    GlVertexArray _noVertices;
};

}
