#pragma once

namespace engine {
class Container;
class Design;
}

namespace clash::scene {

void Register(engine::Design& design);

// Binds the services with which the kingdom enters and leaves a fight.
void Bind(engine::Container& base);

}
