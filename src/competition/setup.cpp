/*
 * Passes the design and the container on to the parts of the competition; the ranking has nothing
 * to bind here.
 */
#include "setup.hpp"

#include "engine/core/container.hpp"

#include "league/setup.hpp"
#include "ranking/setup.hpp"
#include "wonder/setup.hpp"

void competition::Register(engine::Design& design) {
    ranking::Register(design);
    league::Register(design);
    wonder::Register(design);
}

void competition::Bind(engine::Container& base) {
    league::Bind(base);
    wonder::Bind(base);
}
