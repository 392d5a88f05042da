#pragma once
#include <string>
#include <vector>

namespace engine {
class Container;
class Design;
}

void RegisterTownView(engine::Design& design);
// Every town needs its scene, and in it a hall, a workers' house and one lot for each of its producers.
std::vector<std::string> CheckTownScenes(const engine::Design& design);

void BindTownServices(engine::Container& base);  // what outlives a visit
void BindTownView(engine::Container& town);      // beside its TownData and a camera rig
