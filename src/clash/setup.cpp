#include "setup.hpp"

#include "fight_end/setup.hpp"
#include "matchmaking/setup.hpp"
#include "scene/setup.hpp"
#include "tutorial/setup.hpp"

void RegisterClash(engine::Design& design) {
    RegisterFightScene(design);
    RegisterMatchmaking(design);
    RegisterFightEnd(design);
    RegisterFightLessons(design);
}

void BindClash(engine::Container& base) {
    BindFightScene(base);
    BindMatchmaking(base);
}
