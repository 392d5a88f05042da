#include "setup.hpp"

void RegisterBattle(engine::Design&) {}

void BindBattle(engine::Container&) {}
