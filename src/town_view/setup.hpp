#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterTownView(engine::Design& design);

void BindTownServices(engine::Container& base);  // what outlives a visit
void BindTownView(engine::Container& town);      // beside its TownData and a camera rig
