#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterMenu(engine::Design& design);
void BindMenu(engine::Container& base);  // before the listeners of its signals
