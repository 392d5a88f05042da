#pragma once
#include <glm/mat3x3.hpp>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <vector>

#include "engine/colour.hpp"

namespace engine {

// Four corners of a picture that lies on a sheet of pictures.
struct PaintedQuad {
    glm::vec2 Corners[4];  // pixels from the lower left corner of the screen: lower left, lower right, upper right,
                           // upper left
    glm::vec2 Sheet[4];    // the same corners on the sheet, 0 to 1
    Colour Tint{1};
};

// Collects what the interface shows in one frame, back to front. The device draws it.
class Painter {
public:
    // Neighbouring quads of one sheet and one clipping area are drawn together.
    struct Batch {
        int Sheet = 0;      // 0 is plain white
        glm::vec4 Clip{0};  // left, lower, right and upper edge in pixels
        std::size_t First = 0;
        std::size_t Count = 0;
    };

    void Begin(glm::vec2 screen);
    // Until the matching Leave, everything is placed by the matrix (to pixels), fades with the opacity and is cut off
    // at the area (left, lower, right, upper; pixels).
    void Enter(const glm::mat3& toPixels, float opacity);
    void EnterClipped(const glm::mat3& toPixels, float opacity, const glm::vec4& area);
    void Leave();

    // A quad whose corners are in canvas units of what was entered last.
    void Add(int sheet, const PaintedQuad& quad);

    const std::vector<PaintedQuad>& Quads() const { return _quads; }
    const std::vector<Batch>& Batches() const { return _batches; }

private:
    struct Level {
        glm::mat3 toPixels{1};
        float opacity = 1;
        glm::vec4 clip{0};
    };
    std::vector<Level> _levels;
    std::vector<PaintedQuad> _quads;
    std::vector<Batch> _batches;
};

}
