#pragma once
#include <glm/vec2.hpp>

#include "engine/core/colour.hpp"
#include "engine/core/describe.hpp"
#include "rect.hpp"

namespace engine {

class Painter;

// Something of the interface that can be seen: a picture, a text. It fills the rectangle of its node.
class Graphic : public Component {
public:
    void Construct() { Rect::In(Owner()).Has.Graphics.push_back(this); }

    Colour Tint{1};
    bool CatchesPointer = true;

    // Coordinates count from the lower left corner of its rectangle, in canvas units.
    virtual void Paint(Painter& painter, glm::vec2 size) = 0;
    // The size that a layout gives it if there is room. Code that changes this size calls Rect::AskForLayout. A text
    // breaks its lines at the given width.
    virtual glm::vec2 PreferredSize(float /*width*/) { return {0, 0}; }

private:
    DESCRIBE(Graphic, (Tint, CatchesPointer))
};

}
