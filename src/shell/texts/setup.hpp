#pragma once
#include <filesystem>

namespace engine {
class Container;
class Design;
}

namespace shell::texts {

void Register(engine::Design& design, const std::filesystem::path& folder);
void Bind(engine::Container& program, const std::filesystem::path& folder);

}
