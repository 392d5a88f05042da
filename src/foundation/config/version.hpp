#pragma once
#include <compare>

#include "engine/core/describe.hpp"

// The version of the game, or of a configuration.
struct Version {
    int major = 0;
    int minor = 0;
    int increment = 0;

    static Version FromString(const std::string& text);  // "1.4.2"; throws std::invalid_argument
    std::string ToString() const;
    auto operator<=>(const Version&) const = default;
    DESCRIBE(Version, (major, minor, increment))
};
