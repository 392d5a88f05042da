#pragma once
#include "json_patch.hpp"

// Patches the value that is stored under a key: by its player, or by an administrator.
struct UpdateSaveGameRequest {
    std::vector<PatchObject> patchJson;
    std::string key;
    DESCRIBE(UpdateSaveGameRequest, (patchJson, key))
};
