#pragma once
#include <string>
#include <vector>

namespace engine {
class Container;
class Design;
}

namespace town_view {

void Register(engine::Design& design);

// Binds the services that are also needed between two visits to a town.
void Bind(engine::Container& base);

// Binds the services of one visit. `town` must contain its TownData and a camera rig.
void BindTown(engine::Container& town);

// Checks that every town has a scene, and that this contains a town hall, a workers' house and a lot for each producer.
std::vector<std::string> Check(const engine::Design& design);

}
