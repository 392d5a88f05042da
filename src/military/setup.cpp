#include "setup.hpp"

void RegisterMilitary(engine::Design&) {}

void BindMilitary(engine::Container&) {}
