#include "setup.hpp"

void RegisterProfile(engine::Design&) {}

void BindProfile(engine::Container&) {}
