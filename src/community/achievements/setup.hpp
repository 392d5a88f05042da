/*
 * Declares the two setup steps; forward declarations spare includers the engine headers.
 */
#pragma once

namespace engine {
class Container;
class Design;
}

namespace community::achievements {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
