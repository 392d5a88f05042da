/*
 * Declares the function that registers the chest screen's components.
 */
#pragma once

namespace engine {
class Design;
}

namespace military::chest_screen {

void Register(engine::Design& design);

}
