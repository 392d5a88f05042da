#pragma once

namespace engine {
class Container;
class Design;
}

namespace shell::menu {

void Register(engine::Design& design);

// Call this before the services are bound that listen to this folder's signals.
void Bind(engine::Container& base);

}
