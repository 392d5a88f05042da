#pragma once
#include <string>
#include <vector>

namespace engine {

using Names = std::vector<std::string>;
// Design data write { "name": ... }, and the order counts.
template <class T> using InOrder = std::vector<std::pair<std::string, T>>;

Names KeysOf(const auto& map) {
    Names keys;
    for (const auto& [key, value] : map) keys.push_back(key);
    return keys;
}

}
