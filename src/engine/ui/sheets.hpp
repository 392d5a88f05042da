#pragma once
#include <glm/vec2.hpp>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/core/pixels.hpp"

namespace engine {

// The place of a picture on the sheets.
struct SheetPlace {
    int Sheet = 0;
    glm::ivec2 Size{0};                     // in pixels
    glm::vec2 LowerLeft{0}, UpperRight{0};  // on the sheet, 0 to 1
    bool IsOpaque = false;                  // the picture has no hole, and no edge that is smoothed
};

// Large pictures that contain many small ones, so that the device can draw much of the interface in one call. A picture
// is added when it is first shown; the device copies what is new.
class Sheets {
public:
    Sheets();
    SheetPlace Add(const Pixels& picture);

    // Called between two frames. Empties the sheets when they have grown so large that most of it can hardly be in use.
    // A large screen needs more at once.
    void Tidy(glm::ivec2 screenSize);
    Event<> OnEmptied;  // all places have become invalid

    struct Change {
        int Sheet;
        glm::ivec2 At;
        Pixels Picture;  // its colours are already multiplied by the opacity
    };
    const std::vector<glm::ivec2>& Sizes() const { return _sizes; }
    std::vector<Change> TakeChanges() { return std::exchange(_changes, {}); }

private:
    struct Row {
        int sheet, top, height, end;
    };
    void begin();
    Row& rowFor(glm::ivec2 size);

    std::vector<glm::ivec2> _sizes;
    std::vector<Row> _rows;  // the newest last
    std::vector<Change> _changes;
};

}
