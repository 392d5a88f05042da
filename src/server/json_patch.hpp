#pragma once
#include "engine/records/json.hpp"

namespace server {

// Applies a list of changes as in RFC 6902. If it throws a Refusal, some of them may have been made.
void ApplyPatch(engine::Json& document, const engine::Json& operations);

}
