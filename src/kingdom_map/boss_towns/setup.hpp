#pragma once

namespace engine {
class Container;
class Design;
}

namespace kingdom_map::boss_towns {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
