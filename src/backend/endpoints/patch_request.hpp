#pragma once
#include "json_patch.hpp"

// Changes a part of the value stored under a key. Used by the player's own game and by administrators.
struct UpdateSaveGameRequest {
    std::vector<PatchObject> patchJson;
    std::string key;
    DESCRIBE(UpdateSaveGameRequest, (patchJson, key))
};
