#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterClash(engine::Design& design);
void BindClash(engine::Container& base);
