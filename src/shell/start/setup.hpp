#pragma once

namespace engine {
class Container;
class Design;
}

namespace shell::start {

void Register(engine::Design& design);

// A restart replaces this context.
void Bind(engine::Container& application);

}
