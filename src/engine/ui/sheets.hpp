#pragma once
#include <glm/vec2.hpp>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/core/pixels.hpp"

namespace engine {

// Where a picture lies on the sheets.
struct SheetPlace {
    int Sheet = 0;
    glm::ivec2 Size{0};                     // in pixels
    glm::vec2 LowerLeft{0}, UpperRight{0};  // on the sheet, 0 to 1
};

// Large pictures on which many small ones lie, so that the device can draw much of the interface at once. They fill as
// things are first shown; the device fetches what is new.
class Sheets {
public:
    Sheets();
    SheetPlace Add(const Pixels& picture);

    // Between two frames. Begins with empty sheets when so much has come together that most of it can hardly be in use.
    void Tidy();
    Event<> OnEmptied;  // no place is valid any more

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
