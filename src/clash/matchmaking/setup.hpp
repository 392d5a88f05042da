#pragma once

namespace engine {
class Container;
class Design;
}

namespace clash::matchmaking {

void Register(engine::Design& design);

// Binds the services that need no screen.
void Bind(engine::Container& base);

}
