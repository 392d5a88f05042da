#include "setup.hpp"

void RegisterCompetition(engine::Design& design) {
    RegisterRanking(design);
    RegisterLeagues(design);
    RegisterWonder(design);
}

void BindCompetition(engine::Container& base) {
    BindLeagues(base);
    BindWonder(base);
}
