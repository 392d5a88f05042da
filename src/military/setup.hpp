#pragma once

namespace engine {
class Container;
class Design;
}

namespace military {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
