#pragma once

namespace engine {
class Container;
class Design;
}

namespace shell::conditions {

void Register(engine::Design& design);

// Conditions get their services from this context.
void Bind(engine::Container& base);

}
