/*
 * Declares the function that registers the admin types with a design.
 */
#pragma once

namespace engine {
class Design;
}

namespace devtools::admin {

void Register(engine::Design& design);

}
