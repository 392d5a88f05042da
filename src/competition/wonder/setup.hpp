/*
 * Entry points that add the wonder feature's components and services.
 */
#pragma once

namespace engine {
class Container;
class Design;
}

namespace competition::wonder {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
