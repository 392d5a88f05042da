#pragma once

namespace engine {
class Container;
class Design;
}

namespace clash::hand {

void Register(engine::Design& design);
void Bind(engine::Container& fight);

}
