#pragma once
#include <memory>

#include "engine/sound/speaker.hpp"

namespace engine {

// The speaker of this machine. If there is none, that is logged, and the result is silent.
std::unique_ptr<Speaker> OpenSpeaker();

}
