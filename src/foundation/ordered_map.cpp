#include "ordered_map.hpp"

#include <stdexcept>

#include "engine/core/log.hpp"

void ThrowKeyNotFound(const std::string& key, std::type_index value) {
    throw std::out_of_range("there is no " + engine::NameOf(value) + " under the key \"" + key + '"');
}
