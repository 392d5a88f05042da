/*
 * Declares the function that registers the list components with a design.
 */
#pragma once

namespace engine {
class Design;
}

namespace toolkit::lists {

void Register(engine::Design& design);

}
