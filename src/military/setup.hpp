#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterMilitary(engine::Design& design);
void BindMilitary(engine::Container& base);
