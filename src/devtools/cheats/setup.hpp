#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterCheats(engine::Design& design);
void BindCheats(engine::Container& base);  // only in cheat mode
