#pragma once

namespace engine {
class Container;
class Design;
}

namespace shop {

void Register(engine::Design& design);

// Further out the program binds an engine::Store and the ModuleManager.
void Bind(engine::Container& base);

}
