#pragma once

namespace engine {
class Container;
class Design;
}

namespace shell::views {

void Register(engine::Design& design);

// Popups, back key and screens, for a scene that uses "MainUI".
void Bind(engine::Container& base);

}
