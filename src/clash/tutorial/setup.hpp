/*
 * Declares the entry point that registers the fight lessons' types.
 */
#pragma once

namespace engine {
class Design;
}

namespace clash::tutorial {

void Register(engine::Design& design);

}
