#pragma once
#include "stage.hpp"

namespace engine {

// Adds what the effect shows now, if it began at the second `start` of the stage: its own model with the clip "play",
// and the small models that it throws.
void AddEffect(Stage& stage, const ModelLibrary& models, const Model& effect, const glm::mat4& place, float start);
float SecondsOf(const Model& effect);  // until the effect is over; infinite for a clip that repeats

}
