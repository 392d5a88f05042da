#include "spelling.hpp"

#include <algorithm>
#include <utility>

#include "engine/core/characters.hpp"

namespace engine {

// How many letters must change to turn one name into the other.
static std::size_t distance(const std::string& a, const std::string& b) {
    std::vector<std::size_t> row(b.size() + 1);
    for (std::size_t j = 0; j <= b.size(); ++j) row[j] = j;
    for (std::size_t i = 1; i <= a.size(); ++i) {
        std::size_t diagonal = std::exchange(row[0], i);
        for (std::size_t j = 1; j <= b.size(); ++j) {
            const std::size_t replaced = diagonal + (ToLower(a[i - 1]) != ToLower(b[j - 1]));
            diagonal = std::exchange(row[j], std::min({replaced, row[j] + 1, row[j - 1] + 1}));
        }
    }
    return row[b.size()];
}

std::string DescribeUnknown(const std::string& kind, const std::string& name, const std::vector<std::string>& known) {
    const auto unlikeness = [&](const std::string& other) { return distance(name, other); };
    const auto nearest = std::ranges::min_element(known, {}, unlikeness);
    return "there is no " + kind + " " + name + (nearest == known.end() ? "" : "; is it " + *nearest + "?");
}

}
