#pragma once
#include <string>
#include <vector>

namespace engine {
class Container;
class Design;
}
struct Config;

namespace economy {

void Register(engine::Design& design);

// Configuration and save game must be loaded before. Afterwards the context provides KingdomData with all its towns,
// UserData and the player's SoundSettings.
void Bind(engine::Container& base);

// Lists the places where the templates of regions, towns and producers contradict each other or the configuration.
std::vector<std::string> Check(const engine::Design& design, const Config& config);

}
