#pragma once
#include "engine/container.hpp"
#include "engine/design.hpp"

void RegisterConditions(engine::Design& design);
void BindConditions(engine::Container& base);  // conditions get their services from this context
