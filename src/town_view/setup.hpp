#pragma once
#include <string>
#include <vector>

namespace engine {
class Container;
class Design;
}

namespace town_view {

void Register(engine::Design& design);

// What outlives a visit.
void Bind(engine::Container& base);

// Beside its TownData and a camera rig.
void BindTown(engine::Container& town);

// Every town needs its scene, and in it a hall, a workers' house and one lot for each of its producers.
std::vector<std::string> Check(const engine::Design& design);

}
