#pragma once

namespace engine {
class Container;
class Design;
}

namespace shell::start {

void Register(engine::Design& design);

// Binds this folder's services to a context that a restart replaces.
void Bind(engine::Container& application);

}
