/*
 * Passes the design to the setup of the map, the roads and the boss towns; only the roads bind
 * nothing.
 */
#include "setup.hpp"

#include "engine/core/container.hpp"

#include "boss_towns/setup.hpp"
#include "map/setup.hpp"
#include "roads/setup.hpp"

void kingdom_map::Register(engine::Design& design) {
    map::Register(design);
    roads::Register(design);
    boss_towns::Register(design);
}

void kingdom_map::Bind(engine::Container& base) {
    map::Bind(base);
    boss_towns::Bind(base);
}
