#include "property.hpp"

#include <ranges>

namespace engine {

std::optional<Properties::Handle> Properties::Find(const std::string& name, Node& node) const {
    const auto found = _properties.find(name);
    if (found == _properties.end()) return {};
    for (const auto& find : found->second)
        if (const auto handle = find(node)) return handle;
    return {};
}

std::vector<std::string> Properties::Known() const {
    const auto names = std::views::keys(_properties);
    return {names.begin(), names.end()};
}

}
