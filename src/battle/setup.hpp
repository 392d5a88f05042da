#pragma once
#include <map>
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

// What a card lacks: its entry in the UnitSettings, its values in the configuration, or its texts in one of the
// languages.
using TextsByLanguage = std::map<std::string, std::map<std::string, std::string>>;
std::vector<std::string> Check(const engine::Design& design, const Config& config, const TextsByLanguage& texts);

}
