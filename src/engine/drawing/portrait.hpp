#pragma once
#include "engine/core/object.hpp"
#include "engine/core/pixels.hpp"
#include "engine/scenery/stage.hpp"

namespace engine {

// A model alone, as a card or a panel shows it.
struct Portrait {
    const Model* Shape = nullptr;
    int Look = 0;
    glm::vec3 Tint{1};
    std::string Clip = {};
    float Seconds = 0;                // into the clip
    float Turn = -36, Pitch = 27.5f;  // degrees: of the model, and from how far above it is seen

    // Sets a stage with nothing but the model, and a camera that it just fits. Tells the room that it takes there.
    Bounds Arrange(Stage& stage, float widthToHeight) const;
    bool operator==(const Portrait&) const = default;
};

// Takes pictures of models, on a clear ground. The device brings one.
class Photographer : public Object {
public:
    virtual Pixels Take(const Portrait& portrait, glm::ivec2 size) = 0;
};

}
