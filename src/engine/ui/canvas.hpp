#pragma once
#include "rect.hpp"

namespace engine {

class Screen;

// What the interface is painted on: the whole screen, or a board that stands in the world. A canvas beneath another one
// only has an order of its own.
class Canvas : public Component {
public:
    enum class Kind { Screen, World };
    void Construct(Screen& screen);

    int SortOrder = 0;  // higher ones lie in front
    int Layer = 5;  // the interface's; a board in the world that must not be found under the pointer has another one

    float ScaleFactor() const;  // pixels of a canvas unit

    // The screen is so many units large, measured by its width (match 0), its height (1), or between them.
    void SetReference(glm::vec2 size, float match);

private:
    Kind _kind = Kind::Screen;
    glm::vec2 _referenceSize{1080, 1920};
    float _match = 1;
};

}
