#pragma once
#include <glm/vec2.hpp>

namespace engine {
class Container;
}

// Binds the services of a device with this screen, and loads the shipped models, sounds, pictures and English texts.
void BindShippedDevice(engine::Container& context, glm::ivec2 screen);
