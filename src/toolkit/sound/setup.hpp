#pragma once

namespace engine {
class Container;
class Design;
}

namespace toolkit::sound {

void Register(engine::Design& design);

// `context` must contain the player's SoundSettings.
void Bind(engine::Container& context);

}
