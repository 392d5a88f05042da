/*
 * Declares the single call that registers the shell's types with a design.
 */
#pragma once

namespace engine {
class Design;
}

namespace shell {

void Register(engine::Design& design);

}
