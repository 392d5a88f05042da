#pragma once

namespace engine {
class Container;
class Design;
}

namespace shell::saving {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
