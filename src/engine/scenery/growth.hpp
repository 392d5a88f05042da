#pragma once
#include "model_text.hpp"

namespace engine {

// Builds a model at one stage of its growth, with all its parts, clips and light.
ModelLook BuildLook(const ModelText& model, int stage, const ModelTexts& texts);

}
