#pragma once
#include "engine/drawing/portrait.hpp"
#include "pipeline.hpp"

namespace engine {

// Draws a model in the light of the world, with a violet shadow.
class DevicePhotographer : public Photographer {
public:
    Pixels Take(const Portrait& portrait, glm::ivec2 size) override;

private:
    Pipeline _pipeline{Quality()};
};

}
