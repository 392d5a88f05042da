#pragma once
#include <optional>

#include "engine/core/describe.hpp"
#include "engine/records/json.hpp"

// One step of a JSON Patch (RFC 6902).
struct PatchObject {
    std::string op, path;
    engine::Json value = {};
    std::optional<std::string> from = {};
    DESCRIBE(PatchObject, (op, path, value, from))
};

namespace DiffUtil {

// The steps that change one save game into another. Items of lists are matched by their "id", if they have one.
std::vector<PatchObject> GetPatchJson(const engine::Json& old, const engine::Json& current);

}
