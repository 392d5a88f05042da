#pragma once

namespace engine {
class Container;
class Design;
}

namespace devtools::cheats {

void Register(engine::Design& design);

// Only call this if cheats are enabled.
void Bind(engine::Container& base);

}
