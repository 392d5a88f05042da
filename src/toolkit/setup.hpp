/*
 * Declares the two calls that set up the whole toolkit.
 */
#pragma once

namespace engine {
class Container;
class Design;
}

namespace toolkit {

void Register(engine::Design& design);
void Bind(engine::Container& program);

}
