/*
 * Declares the function that registers the troops components with a design.
 */
#pragma once

namespace engine {
class Design;
}

namespace military::troops {

void Register(engine::Design& design);

}
