#pragma once
#include <optional>

#include "engine/core/object.hpp"
#include "engine/core/pixels.hpp"
#include "engine/scenery/stage.hpp"

namespace engine {

// A model alone, as a card or a panel shows it.
struct Portrait {
    // The places of camera and sun, in metres from the model's foot. Both look towards the foot.
    struct Studio {
        glm::vec3 Camera, Light, Scale{1};
        bool operator==(const Studio&) const = default;
    };

    const Model* Shape = nullptr;
    int Look = 0;
    glm::vec3 Tint{1};
    std::string Clip = {};
    float Seconds = 0;                // from the start of the clip
    float Turn = -36, Pitch = 27.5f;  // degrees: how far the model is turned, and from how high above it is seen
    std::optional<Studio> Set = {};   // replaces Pitch, and the camera that the model just fits

    // Fills the stage with the model alone, and with its camera. Returns the space that the model takes there.
    Bounds Arrange(Stage& stage, float widthToHeight) const;
    bool operator==(const Portrait&) const = default;
};

// Takes pictures of models on a transparent ground. The device provides one.
class Photographer : public Object {
public:
    virtual Pixels Take(const Portrait& portrait, glm::ivec2 size) = 0;
};

}
