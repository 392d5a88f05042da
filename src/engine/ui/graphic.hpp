#pragma once
#include <glm/vec2.hpp>

#include "engine/colour.hpp"
#include "engine/describe.hpp"
#include "engine/node.hpp"

namespace engine {

class Painter;

// Something of the interface that can be seen: a picture, a text. It fills the rectangle of its node.
class Graphic : public Component {
public:
    Colour Tint{1};
    bool CatchesPointer = true;

    // From the lower left corner of its rectangle, in canvas units.
    virtual void Paint(Painter& painter, glm::vec2 size) = 0;
    // What a layout gives it if it can. A text breaks its lines at the given width.
    virtual glm::vec2 PreferredSize(float /*width*/) { return {0, 0}; }

    DESCRIBE(Graphic, (Tint, CatchesPointer))
};

}
