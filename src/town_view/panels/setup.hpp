/*
 * Declares the function that registers this folder's components with a design.
 */
#pragma once

namespace engine {
class Design;
}

namespace town_view::panels {

void Register(engine::Design& design);

}
