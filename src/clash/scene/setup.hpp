#pragma once

namespace engine {
class Container;
class Design;
}

namespace clash::scene {

void Register(engine::Design& design);

// What the kingdom needs to enter and leave a fight.
void Bind(engine::Container& base);

}
