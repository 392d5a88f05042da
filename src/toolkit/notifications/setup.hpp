#pragma once

namespace engine {
class Container;
class Design;
}

namespace toolkit::notifications {

void Register(engine::Design& design);
void Bind(engine::Container& base);

}
