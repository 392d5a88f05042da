#pragma once
#include <cstdint>
#include <glm/mat3x3.hpp>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <optional>
#include <vector>

#include "engine/core/colour.hpp"

namespace engine {

struct SheetPlace;

// Four corners of a picture, with their places on a sheet.
struct PaintedQuad {
    glm::vec2 Corners[4];     // canvas units: lower left, lower right, upper right, upper left
    glm::vec2 Sheet[4] = {};  // the same corners on the sheet, 0 to 1
    Colour Tint{1};
    std::optional<Colour> LowerTint = {};  // tint of the two lower corners; empty: the same
};

// Collects what the interface shows in one frame, back to front. The device draws it.
class Painter {
public:
    struct Corner {
        glm::vec2 Place;  // pixels from the lower left corner of the screen
        glm::vec2 Sheet;
        std::uint32_t Tint;  // four bytes, red first, already multiplied by the opacity
    };
    // Successive quads from the same sheet, which are drawn in one call.
    struct Batch {
        int Sheet = 0;
        glm::vec4 Clip{0};  // left, lower, right and upper edge in pixels
        std::size_t First = 0;
        std::size_t Count = 0;  // number of quads
    };

    void Begin(glm::vec2 screen);
    // Until the matching Leave, everything is placed by the matrix (to pixels), gets this opacity as a factor, and is
    // cut off at the edges of the area (left, lower, right, upper; pixels).
    void Enter(const glm::mat3& toPixels, float opacity);
    void EnterClipped(const glm::mat3& toPixels, float opacity, const glm::vec4& area);
    void Leave();
    // Adds a quad. Its corners are in the canvas units of the last Enter. Sheet 0 is white at its corner (0, 0).
    void Add(int sheet, const PaintedQuad& quad);

    // Adds a picture in the size in which it was drawn.
    void Add(const SheetPlace& picture, glm::vec2 lowerLeft, const Colour& tint);
    // Tells that pictures without holes fill this area, so that the world need not be drawn behind it.
    void Cover(glm::vec2 lowerLeft, glm::vec2 upperRight, const Colour& tint);

    // Pixels for each canvas unit, for which pictures and letters are drawn. That is the scale of a canvas, or of a
    // block on it, but not that of things that grow or shrink for a moment.
    float Sharpness = 1;
    bool IsGrey = false;  // a part of the interface is being painted that is grey
    // The nearest place on a border between pixels. While things are turned or growing, the place stays as it is.
    glm::vec2 Snap(glm::vec2 place) const;

    const std::vector<Corner>& Corners() const { return _corners; }  // four of each quad, in the order of PaintedQuad
    const std::vector<Batch>& Batches() const { return _batches; }
    // The part of the screen that no opaque bands at its edges cover: left, lower, right and upper edge in pixels.
    const glm::ivec4& SeenWorld() const { return _seenWorld; }
    bool HidesWorld() const { return _seenWorld.x >= _seenWorld.z || _seenWorld.y >= _seenWorld.w; }

private:
    struct Level {
        glm::mat3 toPixels{1};
        float opacity = 1;
        glm::vec4 clip{0};
    };
    void batch(int sheet, const glm::vec4& clip);
    bool isAtRest() const;
    void cover(const glm::ivec4& area);

    std::vector<Level> _levels;
    std::vector<Corner> _corners;
    std::vector<Batch> _batches;
    glm::ivec4 _seenWorld{0};
};

}
