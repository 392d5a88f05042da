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

// Writes built models into a file, with a stamp that identifies the texts from which they were built.
void WriteModelCache(const std::string& file, std::uint64_t stamp, BuiltModels& models);
// None if the file has another stamp or is damaged.
std::optional<BuiltModels> ReadModelCache(const std::string& file, std::uint64_t stamp);
bool AreSame(Model& one, Model& other);  // whether a cache file would hold the same of both

}
