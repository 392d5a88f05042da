#pragma once

namespace engine {
class Container;
class Design;
}

namespace toolkit::sound {

void Register(engine::Design& design);

// Where the player's SoundSettings are bound.
void Bind(engine::Container& context);

}
