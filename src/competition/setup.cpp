#include "setup.hpp"

void RegisterCompetition(engine::Design& design) {
    RegisterRanking(design);
    RegisterWonder(design);
}

void BindCompetition(engine::Container& base) { BindWonder(base); }
