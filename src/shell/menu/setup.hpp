#pragma once

namespace engine {
class Container;
class Design;
}

namespace shell::menu {

void Register(engine::Design& design);

// Before the listeners of its signals.
void Bind(engine::Container& base);

}
