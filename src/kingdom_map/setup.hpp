/*
 * Declares the entry points that set up the kingdom map.
 */
#pragma once

namespace engine {
class Container;
class Design;
}

namespace kingdom_map {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
