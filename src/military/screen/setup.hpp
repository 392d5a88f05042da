/*
 * Declares the call that registers the military screen's components.
 */
#pragma once

namespace engine {
class Design;
}

namespace military::screen {

void Register(engine::Design& design);

}
