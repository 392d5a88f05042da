#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterBattle(engine::Design& design);
void BindBattle(engine::Container& base);
