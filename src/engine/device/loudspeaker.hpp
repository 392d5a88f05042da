#pragma once
#include <memory>

#include "engine/sound/speaker.hpp"

namespace engine {

// The speaker of this machine. Without one it says so and gives a silent one.
std::unique_ptr<Speaker> OpenSpeaker();

}
