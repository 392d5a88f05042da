#pragma once
#include <optional>

#include "model.hpp"

namespace engine {

struct BuiltModels {
    struct NamedColour {
        std::string Name;
        glm::vec3 Colour;
    };
    std::vector<Model> Models;
    std::vector<NamedColour> Palette;
};

// Keeps built models in a file, under a stamp of what they were built from.
void WriteModelCache(const std::string& file, std::uint64_t stamp, BuiltModels& models);
// Finds none if the file has another stamp or is damaged.
std::optional<BuiltModels> ReadModelCache(const std::string& file, std::uint64_t stamp);

}
