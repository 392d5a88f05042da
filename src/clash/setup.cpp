#include "setup.hpp"

#include "engine/core/container.hpp"

#include "fight_end/setup.hpp"
#include "matchmaking/setup.hpp"
#include "scene/setup.hpp"
#include "tutorial/setup.hpp"

void clash::Register(engine::Design& design) {
    scene::Register(design);
    matchmaking::Register(design);
    fight_end::Register(design);
    tutorial::Register(design);
}

void clash::Bind(engine::Container& base) {
    scene::Bind(base);
    matchmaking::Bind(base);
}
