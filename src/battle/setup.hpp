#pragma once
#include <set>
#include <string>
#include <vector>

namespace engine {
class Container;
class Design;
}
struct Config;

namespace battle {

void Register(engine::Design& design);
void Bind(engine::Container& base);

// What a card lacks: its entry in the UnitSettings, its values in the configuration, or its texts. `texts` are all ids.
std::vector<std::string> Check(const engine::Design& design, const Config& config, const std::set<std::string>& texts);

}
