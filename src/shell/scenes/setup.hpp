#pragma once

namespace engine {
class Container;
class Design;
}

namespace shell::scenes {

void Register(engine::Design& design);

// `base` must provide an IKingdom and an ITownNavigation.
void Bind(engine::Container& base);

}
