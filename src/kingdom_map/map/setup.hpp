#pragma once

namespace engine {
class Container;
class Design;
}

namespace kingdom_map::map {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
