#include "setup.hpp"

void RegisterCompetition(engine::Design& design) { RegisterRanking(design); }

void BindCompetition(engine::Container&) {}
