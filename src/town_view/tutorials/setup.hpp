/*
 * Declares the one call that registers the town's tutorial types.
 */
#pragma once

namespace engine {
class Design;
}

namespace town_view::tutorials {

void Register(engine::Design& design);

}
