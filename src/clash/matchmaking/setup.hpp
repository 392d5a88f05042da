#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterMatchmaking(engine::Design& design);
void BindMatchmaking(engine::Container& base);  // needs no screen
