#pragma once
#include <optional>

#include "engine/core/object.hpp"
#include "engine/core/pixels.hpp"
#include "engine/scenery/stage.hpp"

namespace engine {

// A model alone, as a card or a panel shows it.
struct Portrait {
    // Camera and sun stand there, in metres from the model's foot, and both look at it.
    struct Studio {
        glm::vec3 Camera, Light, Scale{1};
        bool operator==(const Studio&) const = default;
    };

    const Model* Shape = nullptr;
    int Look = 0;
    glm::vec3 Tint{1};
    std::string Clip = {};
    float Seconds = 0;                // into the clip
    float Turn = -36, Pitch = 27.5f;  // degrees: of the model, and from how far above it is seen
    std::optional<Studio> Set = {};   // in place of Pitch and of a camera that the model just fits

    // Sets a stage with nothing but the model, and its camera. Tells the room that it takes there.
    Bounds Arrange(Stage& stage, float widthToHeight) const;
    bool operator==(const Portrait&) const = default;
};

// Takes pictures of models, on a clear ground. The device brings one.
class Photographer : public Object {
public:
    virtual Pixels Take(const Portrait& portrait, glm::ivec2 size) = 0;
};

}
