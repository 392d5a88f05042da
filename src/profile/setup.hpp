#pragma once

namespace engine {
class Container;
class Design;
}

namespace profile {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
