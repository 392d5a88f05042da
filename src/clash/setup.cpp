#include "setup.hpp"

#include "scene/setup.hpp"

void RegisterClash(engine::Design& design) { RegisterFightScene(design); }

void BindClash(engine::Container& base) { BindFightScene(base); }
