#pragma once

namespace engine {
class Container;
class Design;
}

namespace clash::matchmaking {

void Register(engine::Design& design);

// It needs no screen.
void Bind(engine::Container& base);

}
