#pragma once

namespace engine {
class Container;
class Design;
}

namespace shop::screens {

void Register(engine::Design& design);

// After the views of the shell.
void Bind(engine::Container& base);

}
