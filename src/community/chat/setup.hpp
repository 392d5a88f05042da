#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterChat(engine::Design& design);
void BindChat(engine::Container& base);
