#pragma once

namespace engine {
class Container;
class Design;
}

namespace shop::screens {

void Register(engine::Design& design);

// Call this after the views of the shell are bound.
void Bind(engine::Container& base);

}
