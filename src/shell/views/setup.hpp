#pragma once

namespace engine {
class Container;
class Design;
}

namespace shell::views {

void Register(engine::Design& design);

// Binds the services for popups, back key and screens. `base` is the context of a scene that uses "MainUI".
void Bind(engine::Container& base);

}
