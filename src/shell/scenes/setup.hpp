#pragma once

namespace engine {
class Container;
class Design;
}

namespace shell::scenes {

void Register(engine::Design& design);

// It needs an IKingdom and an ITownNavigation there.
void Bind(engine::Container& base);

}
