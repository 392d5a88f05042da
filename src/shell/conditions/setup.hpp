#pragma once
#include "engine/core/container.hpp"
#include "engine/design/design.hpp"

void RegisterConditions(engine::Design& design);
void BindConditions(engine::Container& base);  // conditions get their services from this context
