#include "setup.hpp"

void RegisterCommunity(engine::Design&) {}

void BindCommunity(engine::Container&) {}
