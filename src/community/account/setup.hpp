/*
 * Declares the account module's two entry points, for types and bindings.
 */
#pragma once

namespace engine {
class Container;
class Design;
}

namespace community::account {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
