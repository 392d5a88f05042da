#include "setup.hpp"

void RegisterCompetition(engine::Design&) {}

void BindCompetition(engine::Container&) {}
