#pragma once
#include <string>
#include <vector>

namespace engine {
class Container;
class Design;
}

namespace shop {

void Register(engine::Design& design);

// The program must bind an engine::Store and the ModuleManager in an outer context.
void Bind(engine::Container& base);

// Lists the kinds of rewards that have no picture.
std::vector<std::string> Check(const engine::Design& design);

}
