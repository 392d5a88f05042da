#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterProfile(engine::Design& design);
void BindProfile(engine::Container& base);
