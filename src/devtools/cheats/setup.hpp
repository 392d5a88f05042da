#pragma once

namespace engine {
class Container;
class Design;
}

namespace devtools::cheats {

void Register(engine::Design& design);

// Only in cheat mode.
void Bind(engine::Container& base);

}
