#pragma once
#include <filesystem>

#include "engine/core/names.hpp"

namespace engine {
class Container;
class Design;
}

namespace shell::texts {

void Register(engine::Design& design, const std::filesystem::path& folder);
// Returns which texts a language lacks, or has with other placeholders. The game shows the English ones for what is
// missing.
engine::Names Check(const std::filesystem::path& folder);
void Bind(engine::Container& program, const std::filesystem::path& folder);

}
