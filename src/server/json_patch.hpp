#pragma once
#include "engine/records/json.hpp"

namespace server {

// Carries out a list of changes after RFC 6902. After a refusal the document may be half changed.
void ApplyPatch(engine::Json& document, const engine::Json& operations);

}
