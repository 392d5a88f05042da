#include "setup.hpp"

void RegisterKingdomMap(engine::Design&) {}

void BindKingdomMap(engine::Container&) {}
