#pragma once
#include <string>
#include <vector>

namespace engine {
class Container;
class Design;
}
struct Config;

void RegisterEconomy(engine::Design& design);

// Into the context in which the kingdom is played, after BindSaving. Configuration and save game must be loaded:
// from here on KingdomData with all its towns, UserData and the player's SoundSettings can be asked for.
void BindEconomy(engine::Container& context);

// Where the templates of regions, towns and producers do not fit each other or the configuration.
std::vector<std::string> CheckEconomy(const engine::Design& design, const Config& config);
