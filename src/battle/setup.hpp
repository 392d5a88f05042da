#pragma once

namespace engine {
class Container;
class Design;
}

namespace battle {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
