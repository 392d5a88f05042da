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

// Configuration and save game must be loaded. From here on KingdomData with all its towns, UserData and the player's
// SoundSettings can be asked for.
void Bind(engine::Container& base);

// Where the templates of regions, towns and producers do not fit each other or the configuration.
std::vector<std::string> Check(const engine::Design& design, const Config& config);

}
