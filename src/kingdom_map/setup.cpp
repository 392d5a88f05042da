#include "setup.hpp"

void RegisterMap(engine::Design& design);
void RegisterRoads(engine::Design& design);
void RegisterBossTowns(engine::Design& design);
void BindMap(engine::Container& base);
void BindBossTowns(engine::Container& base);

void RegisterKingdomMap(engine::Design& design) {
    RegisterMap(design);
    RegisterRoads(design);
    RegisterBossTowns(design);
}

void BindKingdomMap(engine::Container& base) {
    BindMap(base);
    BindBossTowns(base);
}
