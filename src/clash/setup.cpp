#include "setup.hpp"

void RegisterClash(engine::Design&) {}

void BindClash(engine::Container&) {}
